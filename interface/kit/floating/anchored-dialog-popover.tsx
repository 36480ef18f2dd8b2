import { type AriaAttributes, type ReactNode, type RefObject, useId, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { classNames } from "../class-names";
import { popoverMotionClass, useAnimatedPresence } from "../dialog/presence";
import { RowTitleContext } from "../rows/row-title";
import { OWN_EVENTS } from "./own-events";
import type { AnchoredPopoverPosition, PopoverAlign } from "./placement";
import { usePopoverDismiss } from "./popover-dismiss";
import { useFocusWhenShown } from "./use-focus-when-shown";
import { useAnchoredPopoverPosition } from "./use-position";
import "../layers.css";
import "./popover.css";

interface PopoverTrigger {
  ref: RefObject<HTMLButtonElement | null>;
  open: boolean;
  toggle: () => void;
  triggerProps: Pick<AriaAttributes, "aria-haspopup" | "aria-expanded" | "aria-controls">;
}

interface AnchoredDialogPopoverProps {
  heading: string;
  /** "menu" has full-width rows, and a heading for screen readers only. */
  variant?: "dialog" | "menu";
  renderTrigger: (trigger: PopoverTrigger) => ReactNode;
  /** A function receives `close`, which closes the panel and focuses its button. */
  children: ReactNode | ((close: () => void) => ReactNode);
  align?: PopoverAlign;
  panelWidth?: number;
  estimatedHeight?: number;
}

/** A small panel with a heading that opens from a button. */
export function AnchoredDialogPopover({
  heading,
  variant = "dialog",
  renderTrigger,
  children,
  align = "start",
  panelWidth = 340,
  estimatedHeight = 300,
}: AnchoredDialogPopoverProps) {
  const [open, setOpen] = useState(false);
  const triggerRef = useRef<HTMLButtonElement>(null);
  const panelRef = useRef<HTMLDivElement>(null);
  const panelId = useId();
  const { mounted, exiting } = useAnimatedPresence(open);
  const position = useAnchoredPopoverPosition(mounted, triggerRef, { align, panelWidth, estimatedHeight });
  usePopoverDismiss(open, () => setOpen(false), panelRef, triggerRef);
  const close = () => {
    setOpen(false);
    triggerRef.current?.focus();
  };
  return (
    <>
      {renderTrigger({
        ref: triggerRef,
        open,
        toggle: () => setOpen(!open),
        triggerProps: {
          "aria-haspopup": "dialog",
          "aria-expanded": open,
          "aria-controls": open ? panelId : undefined,
        },
      })}
      {position && (
        <PopoverPanel id={panelId} ref={panelRef} {...{ heading, variant, position, panelWidth, exiting }}>
          {typeof children === "function" ? children(close) : children}
        </PopoverPanel>
      )}
    </>
  );
}

interface PopoverPanelProps {
  id: string;
  ref: RefObject<HTMLDivElement | null>;
  heading: string;
  variant: "dialog" | "menu";
  position: AnchoredPopoverPosition;
  panelWidth: number;
  exiting: boolean;
  children: ReactNode;
}

function PopoverPanel({ id, ref, heading, variant, position, panelWidth, exiting, children }: PopoverPanelProps) {
  useFocusWhenShown(ref);
  return createPortal(
    <div
      {...OWN_EVENTS}
      ref={ref}
      id={id}
      className={classNames("ui-popover", "ui-floating", `ui-popover--${variant}`, popoverMotionClass(exiting))}
      inert={exiting}
      role="dialog"
      aria-labelledby={`${id}-heading`}
      style={{ ...anchoredPopoverStyle(position), width: panelWidth }}
    >
      <h2 className={variant === "menu" ? "sr" : "ui-popover__heading"} id={`${id}-heading`}>
        {heading}
      </h2>
      <RowTitleContext value={undefined}>{children}</RowTitleContext>
    </div>,
    document.body,
  );
}

/** A panel above its anchor is positioned by its lower edge, so that it grows upwards. */
export const anchoredPopoverStyle = ({ placement, top, bottom, left, transform }: AnchoredPopoverPosition) => ({
  left,
  transform,
  ...(placement === "below" ? { top } : { bottom }),
});
