import { type RefObject, useEffect, useMemo, useState } from "react";
import { useLatest } from "../../base/use-latest";
import { createSortableDrag, type DragHost, type DragView } from "./drag";
import { inOrder } from "./order";

export interface SortableDragOptions<Item>
  extends Partial<
    Pick<DragHost, "getCoDragIds" | "onReorder" | "onItemDragStart" | "onItemDragEnd" | "reorderEnabled">
  > {
  items: readonly Item[];
  getId: (item: Item) => string;
  /** The name that screen readers say with the new place of a row. */
  getTitle: (item: Item) => string;
}

/** The current drag in a list, and the rows in the order to show. */
export function useSortableGripListDrag<Item>(
  listRef: Readonly<RefObject<HTMLElement | null>>,
  { items, getId, reorderEnabled = true, ...callbacks }: SortableDragOptions<Item>,
) {
  const [{ gesture, heldOrder, order }, setView] = useState<DragView>({ gesture: null, heldOrder: null, order: null });
  const itemIds = useMemo(() => items.map(getId), [items, getId]);
  // The caller has applied the new order, so its own order counts from now on.
  if (order?.length === itemIds.length && order.every((id, index) => id === itemIds[index])) {
    setView((view) => ({ ...view, order: null }));
  }
  const shownOrder = heldOrder ?? order;
  const shown = useMemo(() => (shownOrder ? inOrder(items, getId, shownOrder) : items), [items, getId, shownOrder]);
  const shownIds = useMemo(() => (shown === items ? itemIds : shown.map(getId)), [shown, items, itemIds, getId]);
  const latest = useLatest({ itemIds, shownIds, reorderEnabled, ...callbacks });

  const drag = useMemo(
    () =>
      createSortableDrag(
        () => ({ ...latest.current, list: listRef.current }),
        (change) => setView((view) => ({ ...view, ...change })),
      ),
    [latest, listRef],
  );
  useEffect(() => drag.dispose, [drag]);

  const isGone = gesture !== null && !itemIds.includes(gesture.draggingId);
  useEffect(() => {
    if (isGone) {
      drag.cancel();
    }
  }, [isGone, drag]);

  return { drag, shown, shownIds, gesture };
}
