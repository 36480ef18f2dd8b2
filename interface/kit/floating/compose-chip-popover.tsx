import { type ReactNode, type RefObject, useRef } from "react";
import { createPortal } from "react-dom";
import { classNames } from "../class-names";
import { RowTitleContext } from "../rows/row-title";
import { OWN_EVENTS } from "./own-events";
import { type FloatingMenuPosition, shiftIntoWindow } from "./placement";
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
  /** Only decides whether it opens above or below. The actual height depends on the content. */
  maxHeight?: number;
  children: ReactNode;
}

/** The panel of a chip in a form. Its content is mounted anew each time. */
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
        // The panel may be wider than its chip.
        transform: `${shiftIntoWindow(left)} ${transform}`,
      }}
    >
      <RowTitleContext value={undefined}>{children}</RowTitleContext>
    </div>,
    document.body,
  );
}
