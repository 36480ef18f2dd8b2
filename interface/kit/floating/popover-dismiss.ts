import type { RefObject } from "react";
import { focusableElements } from "../dialog/focus";
import { useLayer } from "../layers";

type ElementRef = Readonly<RefObject<HTMLElement | null>>;

/** A press outside of both closes, and so does Escape, which gives the focus back to the anchor. */
export function usePopoverDismiss(open: boolean, onClose: () => void, panelRef: ElementRef, anchorRef: ElementRef) {
  useLayer(open, {
    elements: [panelRef, anchorRef],
    onOutsidePress: onClose,
    onEscape() {
      onClose();
      anchorRef.current?.focus();
    },
    onTab: (event) => tabPastAnchor(event, panelRef.current, anchorRef.current),
  });
}

/** The panel stands at the end of the document. To the keyboard it follows its anchor. */
function tabPastAnchor(event: KeyboardEvent, panel: HTMLElement | null, anchor: HTMLElement | null): void {
  const elements = panel ? focusableElements(panel) : [];
  const focused = document.activeElement;
  if (event.shiftKey ? focused === elements[0] : focused === anchor && elements.length > 0) {
    event.preventDefault();
    (event.shiftKey ? anchor : elements[0])?.focus();
  } else if (!event.shiftKey && focused === elements.at(-1)) {
    // From here the browser goes on to what follows the anchor.
    anchor?.focus();
  }
}
