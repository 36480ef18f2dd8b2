import { type FocusEvent, useEffect, useRef } from "react";
import { focusableElements, shouldRestoreFocus } from "../kit/dialog/focus";

/** Keeps the focus in a list whose focused row is removed, by moving it to the row that takes its place. */
export function useRowFocus(rowCount: number) {
  const ref = useRef<HTMLDivElement>(null);
  const last = useRef<{ row: Element; index: number } | null>(null);

  useEffect(() => {
    if (last.current && !last.current.row.isConnected) {
      const next = ref.current?.querySelector(`[data-index="${Math.min(last.current.index, rowCount - 1)}"]`);
      last.current = null;
      if (next && shouldRestoreFocus(document.activeElement, null)) {
        focusableElements(next)[0]?.focus();
      }
    }
  }, [rowCount]);

  function onFocus({ target }: FocusEvent) {
    const row = target.closest<HTMLElement>("[data-index]");
    if (row) {
      last.current = { row, index: Number(row.dataset.index) };
    }
  }
  return { ref, onFocus };
}
