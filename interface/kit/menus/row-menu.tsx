import { useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { OWN_EVENTS } from "../floating/own-events";
import { IconButton } from "../icon-button";
import { KEEPS_ITS_PRESS } from "../rows/keeps-its-press";
import { ContextMenu } from "./context-menu";
import type { ContextMenuItem } from "./context-menu-items";
import { isFocusLeftByMenu } from "./menu-keys";

interface RowMenuProps {
  items: readonly ContextMenuItem[];
  label?: string;
  /** True if the label contains the row's title, which is otherwise said after it. */
  namesRow?: boolean;
  disabled?: boolean;
  size?: "sm" | "md";
}

/** The "more" button of a row, a card or a page's header. Its clicks and keys don't reach the row. */
export function RowMenu({ items, label, namesRow = false, disabled, size = "sm" }: RowMenuProps) {
  const { t } = useTranslation();
  const buttonRef = useRef<HTMLButtonElement>(null);
  /** Set by the first opening, because a list has hundreds of these menus, and few are ever used. */
  const [menu, setMenu] = useState<{ open: boolean; x: number; y: number } | null>(null);
  const isOpen = menu?.open ?? false;

  const close = () => {
    setMenu((last) => last && { ...last, open: false });
    if (isFocusLeftByMenu()) {
      buttonRef.current?.focus();
    }
  };
  const toggle = () => {
    const button = buttonRef.current?.getBoundingClientRect();
    if (isOpen) {
      close();
    } else if (button && items.length > 0) {
      setMenu({ open: true, x: button.right, y: button.bottom });
    }
  };
  return (
    <span className="ui-row-menu" {...OWN_EVENTS}>
      {items.length > 0 && (
        <IconButton
          icon={false}
          className="row-mark"
          label={label ?? t("More actions")}
          size={size}
          ref={buttonRef}
          aria-haspopup="menu"
          aria-expanded={isOpen}
          disabled={disabled}
          onClick={toggle}
          {...KEEPS_ITS_PRESS}
          {...(namesRow && { "aria-describedby": undefined })}
        />
      )}
      {menu && (
        <ContextMenu
          {...menu}
          label={label}
          items={items}
          onClose={close}
          returnFocusRef={buttonRef}
          triggerRef={buttonRef}
        />
      )}
    </span>
  );
}
