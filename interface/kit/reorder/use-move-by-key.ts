import { type RefObject, useLayoutEffect, useRef } from "react";
import { shouldRestoreFocus } from "../dialog/focus";
import { rowOf } from "./drag";
import type { SortableDragOptions } from "./use-sortable-grip-list-drag";

/** Moves a row by one place. The focus stays on its handle. */
export function useMoveByKey<Item>(
  listRef: Readonly<RefObject<HTMLElement | null>>,
  { items, getId, onReorder }: SortableDragOptions<Item>,
): (id: string, step: number) => void {
  const moving = useRef<{ id: string } | null>(null);

  const keepFocus = () => {
    // An element loses the focus when it is moved within the document.
    if (moving.current && shouldRestoreFocus(document.activeElement, null)) {
      rowOf(listRef.current, moving.current.id)?.querySelector<HTMLElement>(".sortable-grip > button")?.focus();
    }
  };
  useLayoutEffect(keepFocus);

  const move = async (id: string, step: number) => {
    const index = items.findIndex((item) => getId(item) === id);
    if (!onReorder || !items[index + step]) {
      return;
    }
    const current = { id };
    moving.current = current;
    try {
      await onReorder(index, index + step);
    } catch {
      // The caller has already shown the error and restored the rows.
    }
    requestAnimationFrame(() => {
      if (moving.current === current) {
        keepFocus();
        moving.current = null;
      }
    });
  };
  return (id, step) => void move(id, step);
}
