import { type RefObject, useEffect } from "react";
import { focusableElements } from "../dialog/focus";

/** Focuses a panel when it appears, unless something in it already has the focus. */
export function useFocusWhenShown(panelRef: Readonly<RefObject<HTMLElement | null>>): void {
  useEffect(() => {
    const panel = panelRef.current;
    if (panel && !panel.contains(document.activeElement)) {
      focusableElements(panel)[0]?.focus();
    }
  }, [panelRef]);
}
