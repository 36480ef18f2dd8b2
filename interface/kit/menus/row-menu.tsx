import { useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { OWN_EVENTS } from "../floating/own-events";
import { IconButton } from "../icon-button";
import { useReturningFocus } from "../use-returning-focus";
import { ContextMenu } from "./context-menu";
import type { ContextMenuItem } from "./context-menu-items";

interface RowMenuProps {
  items: readonly ContextMenuItem[];
  label?: string;
  disabled?: boolean;
  size?: "sm" | "md";
}

/** The "more" button of a row, a card or a page's header. Its clicks and keys don't reach the row. */
export function RowMenu({ items, label, disabled, size = "sm" }: RowMenuProps) {
  const { t } = useTranslation();
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [corner, setCorner] = useState<{ x: number; y: number } | null>(null);
  useReturningFocus(buttonRef, Boolean(disabled));

  const close = () => {
    setCorner(null);
    // Only if the chosen action hasn't moved the focus elsewhere.
    if (document.activeElement?.matches('body, [role="menu"], [role="menu"] *')) {
      buttonRef.current?.focus();
    }
  };
  const toggle = () => {
    const button = buttonRef.current?.getBoundingClientRect();
    if (corner) {
      close();
    } else if (button && items.length > 0) {
      setCorner({ x: button.right, y: button.bottom });
    }
  };
  return (
    <span className="ui-row-menu" {...OWN_EVENTS}>
      {items.length > 0 && (
        <IconButton
          icon="more"
          label={label ?? t("More actions")}
          size={size}
          ref={buttonRef}
          aria-haspopup="menu"
          aria-expanded={corner !== null}
          disabled={disabled}
          onClick={toggle}
        />
      )}
      <ContextMenu
        open={corner !== null}
        label={label}
        x={corner?.x ?? 0}
        y={corner?.y ?? 0}
        items={items}
        onClose={close}
        returnFocusRef={buttonRef}
        triggerRef={buttonRef}
      />
    </span>
  );
}
