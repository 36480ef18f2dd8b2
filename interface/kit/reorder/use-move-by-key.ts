import { type RefObject, useLayoutEffect, useRef } from "react";
import { bringIntoView } from "../../base/bring-into-view";
import { announcePlace } from "../announcer";
import { shouldRestoreFocus } from "../dialog/focus";
import { rowOf } from "./drag";
import type { SortableDragOptions } from "./use-sortable-grip-list-drag";

/** Moves a row by one place and announces the new one. The focus stays on its handle, and the row in view. */
export function useMoveByKey<Item>(
  listRef: Readonly<RefObject<HTMLElement | null>>,
  { items, getId, getTitle, onReorder }: SortableDragOptions<Item>,
): (id: string, step: number) => void {
  const moving = useRef<{ id: string; index: number } | null>(null);

  const keepFocus = () => {
    // An element loses the focus when it is moved within the document.
    if (moving.current && shouldRestoreFocus(document.activeElement, null)) {
      rowOf(listRef.current, moving.current.id)?.querySelector<HTMLElement>(".sortable-grip")?.focus();
    }
  };
  const announceMove = () => {
    const { current } = moving;
    const index = current ? items.findIndex((item) => getId(item) === current.id) : -1;
    const item = items[index];
    if (current && item && index !== current.index) {
      current.index = index;
      // The focus alone doesn't scroll if the row has kept it.
      bringIntoView(rowOf(listRef.current, current.id));
      announcePlace(getTitle(item), index, items.length);
    }
  };
  useLayoutEffect(() => {
    keepFocus();
    announceMove();
  });

  const move = async (id: string, step: number) => {
    const index = items.findIndex((item) => getId(item) === id);
    const item = items[index];
    if (!onReorder || !item) {
      return;
    }
    if (!items[index + step]) {
      announcePlace(getTitle(item), index, items.length);
      return;
    }
    const current = { id, index };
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
