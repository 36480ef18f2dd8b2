import { type ReactNode, type RefObject, useRef } from "react";
import { createPortal } from "react-dom";
import { classNames } from "../class-names";
import { OWN_EVENTS } from "./own-events";
import { type FloatingMenuPosition, VIEWPORT_PADDING } from "./placement";
import { usePopoverDismiss } from "./popover-dismiss";
import { useFocusWhenShown } from "./use-focus-when-shown";
import { useFloatingMenuPosition } from "./use-position";
import "../layers.css";
import "./popover.css";

interface ComposeChipPopoverProps {
  open: boolean;
  anchorRef: Readonly<RefObject<HTMLElement | null>>;
  onDismiss: () => void;
  className?: string;
  /** Decides on which side it opens; its own height is its content's. */
  maxHeight?: number;
  children: ReactNode;
}

/** What opens from a chip of a compose form. Its content starts afresh each time. */
export function ComposeChipPopover({ open, maxHeight = 160, ...panel }: ComposeChipPopoverProps) {
  const position = useFloatingMenuPosition(open, panel.anchorRef, maxHeight);
  return position && <ChipPanel {...panel} position={position} />;
}

interface ChipPanelProps extends Omit<ComposeChipPopoverProps, "open" | "maxHeight"> {
  position: FloatingMenuPosition;
}

function ChipPanel({ anchorRef, onDismiss, className, position, children }: ChipPanelProps) {
  const panelRef = useRef<HTMLDivElement>(null);
  usePopoverDismiss(true, onDismiss, panelRef, anchorRef);
  useFocusWhenShown(panelRef);
  const { top, left, transform = "" } = position;
  return createPortal(
    <div
      {...OWN_EVENTS}
      ref={panelRef}
      className={classNames("ui-popover", "ui-floating", "ui-floating--compose", className)}
      style={{
        top,
        left,
        // Wider than its chip, it may reach the window's edge.
        transform: `translateX(min(0px, 100vw - ${left + VIEWPORT_PADDING}px - 100%)) ${transform}`,
      }}
    >
      {children}
    </div>,
    document.body,
  );
}
