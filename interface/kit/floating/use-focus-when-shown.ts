import { type RefObject, useEffect } from "react";
import { focusableElements } from "../dialog/focus";

/** Once, as the panel appears. One that took the focus by itself keeps it. */
export function useFocusWhenShown(panelRef: Readonly<RefObject<HTMLElement | null>>): void {
  useEffect(() => {
    const panel = panelRef.current;
    if (panel && !panel.contains(document.activeElement)) {
      focusableElements(panel)[0]?.focus();
    }
  }, [panelRef]);
}
