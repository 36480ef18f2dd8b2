import { type FocusEvent, useEffect, useRef } from "react";
import { focusableElements, shouldRestoreFocus } from "../kit";

/** For a list whose rows leave under the keyboard: it goes on at the row that took the place. */
export function useRowFocus(rowCount: number) {
  const ref = useRef<HTMLUListElement>(null);
  const last = useRef<{ row: Element; index: number } | null>(null);

  useEffect(() => {
    if (last.current && !last.current.row.isConnected) {
      const next = ref.current?.children[Math.min(last.current.index, rowCount - 1)];
      last.current = null;
      if (next && shouldRestoreFocus(document.activeElement, null)) {
        focusableElements(next)[0]?.focus();
      }
    }
  }, [rowCount]);

  function onFocus({ currentTarget, target }: FocusEvent<HTMLUListElement>) {
    const rows = [...currentTarget.children];
    const row = rows.find((candidate) => candidate.contains(target));
    if (row) {
      last.current = { row, index: rows.indexOf(row) };
    }
  }
  return { ref, onFocus };
}
