import { type RefObject, useEffect, useMemo, useState } from "react";
import { useLatest } from "../../app/use-latest";
import { createSortableDrag, type DragHost, type DragView } from "./drag";
import { inOrder } from "./order";

export interface SortableDragOptions<Item>
  extends Partial<
    Pick<DragHost, "getCoDragIds" | "onReorder" | "onItemDragStart" | "onItemDragEnd" | "reorderEnabled">
  > {
  items: readonly Item[];
  getId: (item: Item) => string;
}

/** What is dragged in a list, and its rows in the order to show meanwhile. */
export function useSortableGripListDrag<Item>(
  listRef: Readonly<RefObject<HTMLElement | null>>,
  { items, getId, reorderEnabled = true, ...callbacks }: SortableDragOptions<Item>,
) {
  const [{ gesture, order }, setView] = useState<DragView>({ gesture: null, order: null });
  const shown = order ? inOrder(items, getId, order) : items;
  const latest = useLatest({ items, shown, getId, reorderEnabled, ...callbacks });

  const drag = useMemo(
    () =>
      createSortableDrag(
        () => {
          const { items, shown, getId, ...options } = latest.current;
          return { ...options, list: listRef.current, itemIds: items.map(getId), shownIds: shown.map(getId) };
        },
        (change) => setView((view) => ({ ...view, ...change })),
      ),
    [latest, listRef],
  );
  useEffect(() => drag.dispose, [drag]);

  const isGone = gesture !== null && !items.some((item) => getId(item) === gesture.draggingId);
  useEffect(() => {
    if (isGone) {
      drag.cancel();
    }
  }, [isGone, drag]);

  return { drag, shown, gesture };
}
