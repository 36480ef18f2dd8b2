import { flushSync } from "react-dom";
import { type DropSpot, resolveDropTargetFromPointer, resolveReorderToIndex } from "./drop-target";
import { createSortableFloatingCard, createTransparentDragImage, type SortableFloatingCard } from "./floating-card";
import { reorderAfterDrop } from "./order";

export interface Gesture {
  draggingId: string;
  /** It and what travels with it, in the order of the list. */
  block: readonly string[];
  target: (DropSpot & { toIndex: number }) | null;
  /** As high as all that it stands for, or the list would shrink away from under the pointer. */
  gapHeight: number;
  /** Where in the gap the dragged row belongs. */
  ownTop: number;
}

/** What the list draws. */
export interface DragView {
  gesture: Gesture | null;
  /** The order after a drop, until the owner of the rows has applied it. */
  order: readonly string[] | null;
}

export interface DragHost {
  list: HTMLElement | null;
  /** As the owner of the rows has them, and as they are shown. */
  itemIds: readonly string[];
  shownIds: readonly string[];
  reorderEnabled: boolean;
  getCoDragIds?: (id: string) => readonly string[];
  onReorder?: (fromIndex: number, toIndex: number) => unknown;
  onItemDragStart?: (id: string) => void;
  onItemDragEnd?: () => void;
}

/** In the order in which they are shown. A long list draws only some. */
const rowsOf = (list: HTMLElement | null) =>
  [...(list?.querySelectorAll<HTMLElement>(":scope > [data-sortable-id]") ?? [])].map((element) => ({
    id: element.dataset.sortableId ?? "",
    index: Number(element.dataset.index),
    element,
  }));

export const rowOf = (list: HTMLElement | null, id: string): HTMLElement | undefined =>
  rowsOf(list).find((row) => row.id === id)?.element;

function measure({ list, getCoDragIds }: DragHost, id: string): Gesture {
  const along = getCoDragIds?.(id) ?? [];
  const block = along.includes(id) ? along : [id, ...along];
  const drawn = new Map(rowsOf(list).map((row) => [row.id, row.element.offsetHeight]));
  const heights = block.map((each) => drawn.get(each) ?? 0);
  const sum = (parts: readonly number[]) => parts.reduce((total, height) => total + height, 0);
  return {
    draggingId: id,
    block,
    target: null,
    gapHeight: sum(heights),
    ownTop: sum(heights.slice(0, block.indexOf(id))),
  };
}

/** The drags of one list: at most one at a time, and none while a card still flies. */
export function createSortableDrag(host: () => DragHost, show: (change: Partial<DragView>) => void) {
  let gesture: Gesture | null = null;
  let card: SortableFloatingCard | null = null;
  let placing = false;
  let startFrame = 0;
  let listening = new AbortController();
  let shownOrder: readonly string[] | null = null;

  const setTarget = (target: Gesture["target"]) => {
    if (!gesture || JSON.stringify(target) === JSON.stringify(gesture.target)) {
      return;
    }
    gesture = { ...gesture, target };
    if (startFrame === 0) {
      show({ gesture });
    }
  };

  const aimAt = ({ clientX: x, clientY: y }: MouseEvent) => {
    const { list, reorderEnabled, shownIds } = host();
    if (!gesture || !list || !reorderEnabled) {
      return;
    }
    const { left, right, top, bottom } = list.getBoundingClientRect();
    if (x < left || x > right || y < top || y > bottom) {
      setTarget(null);
      return;
    }
    const { block, draggingId } = gesture;
    const rows = rowsOf(list).flatMap(({ id, index, element }) => {
      const edges = element.getBoundingClientRect();
      return block.includes(id) || edges.height === 0 ? [] : [{ index, top: edges.top, bottom: edges.bottom }];
    });
    const spot = resolveDropTargetFromPointer(rows, y, shownIds.length);
    if (spot) {
      setTarget({ ...spot, toIndex: resolveReorderToIndex(shownIds.indexOf(draggingId), spot, shownIds.length) });
    }
  };

  const letGo = () => {
    listening.abort();
    cancelAnimationFrame(startFrame);
    startFrame = 0;
    gesture = null;
  };

  /** Ends a drag that moved nothing. */
  const cancel = () => {
    if (!gesture) {
      return;
    }
    letGo();
    void card?.dismiss().then(card.cleanup);
    show({ gesture: null });
    host().onItemDragEnd?.();
  };

  /** The rows may have changed under the flying card; the two rows that changed places still tell the move. */
  const report = async (movedId: string, displacedId = "") => {
    const { itemIds, onReorder } = host();
    const from = itemIds.indexOf(movedId);
    const to = itemIds.indexOf(displacedId);
    if (from !== -1 && to !== -1) {
      await onReorder?.(from, to);
    }
  };

  return {
    isActive: () => gesture !== null,
    cancel,

    /** Without an id for a row that stays where it is. */
    start(event: DragEvent, row: HTMLElement, id: string | null) {
      const { dataTransfer } = event;
      if (id === null || placing || !dataTransfer) {
        event.preventDefault();
        return;
      }
      letGo();
      card?.cleanup();
      card = createSortableFloatingCard(row, event.clientX, event.clientY);
      const { image, cleanup } = createTransparentDragImage();
      dataTransfer.setDragImage(image, 0, 0);
      requestAnimationFrame(cleanup);
      dataTransfer.effectAllowed = "move";
      // A drag that began on a link carries its address.
      dataTransfer.clearData("text/uri-list");
      dataTransfer.setData("text/plain", id);

      gesture = measure(host(), id);
      listening = new AbortController();
      const { signal } = listening;
      const follow = (moved: DragEvent) => {
        card?.moveTo(moved.clientX, moved.clientY);
        aimAt(moved);
        moved.preventDefault();
      };
      window.addEventListener("dragover", follow, { signal, capture: true });
      // Let go as it comes over another element, a row would count as refused.
      window.addEventListener("dragenter", follow, { signal, capture: true });
      // A text field would take the id for typed text.
      window.addEventListener("drop", (dropped) => dropped.preventDefault(), { signal });
      // The platform gives up a drag whose row vanishes as it begins.
      startFrame = requestAnimationFrame(() => {
        startFrame = 0;
        show({ gesture });
        host().onItemDragStart?.(id);
      });
    },

    /** Whether a drop here is one between the rows. */
    isAimed(event: MouseEvent): boolean {
      aimAt(event);
      return Boolean(gesture?.target);
    },

    async drop() {
      const { list, shownIds } = host();
      const from = gesture ? shownIds.indexOf(gesture.draggingId) : -1;
      const to = gesture?.target?.toIndex ?? from;
      if (!gesture || !card || from === -1 || from === to) {
        cancel();
        return;
      }
      const { draggingId, block, ownTop } = gesture;
      // The gap has to be there for the card to fly into.
      flushSync(() => show({ gesture }));
      const gap = list?.querySelector(":scope > .sortable-grip-list__drop-slot")?.getBoundingClientRect();
      placing = true;
      letGo();
      if (gap) {
        await card.placeAt(gap.left, gap.top + ownTop);
      }
      const order = reorderAfterDrop(shownIds, from, to, block);
      shownOrder = order;
      flushSync(() => show({ gesture: null, order }));
      card.handOverTo(rowOf(host().list, draggingId)?.getBoundingClientRect());
      await card.crossfadeOut();
      card.cleanup();
      placing = false;
      host().onItemDragEnd?.();
      try {
        await report(draggingId, shownIds[to]);
      } catch {
        // Whoever owns the rows has told the user and put them back.
      }
      if (shownOrder === order) {
        show({ order: null });
      }
    },

    dispose() {
      letGo();
      card?.cleanup();
    },
  };
}
