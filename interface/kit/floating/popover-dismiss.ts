import type { RefObject } from "react";
import { focusableElements } from "../dialog/focus";
import { useLayer } from "../layers";

type ElementRef = Readonly<RefObject<HTMLElement | null>>;

/** Closes a panel on a click outside of it and its anchor, and on Escape, which focuses the anchor. */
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

/** The panel is at the end of the document, but Tab should treat it as if it came right after its anchor. */
function tabPastAnchor(event: KeyboardEvent, panel: HTMLElement | null, anchor: HTMLElement | null): void {
  const elements = panel ? focusableElements(panel) : [];
  const focused = document.activeElement;
  if (event.shiftKey ? focused === elements[0] : focused === anchor && elements.length > 0) {
    event.preventDefault();
    (event.shiftKey ? anchor : elements[0])?.focus();
  } else if (!event.shiftKey && focused === elements.at(-1)) {
    // From here, the browser moves the focus to the element after the anchor.
    anchor?.focus();
  }
}
