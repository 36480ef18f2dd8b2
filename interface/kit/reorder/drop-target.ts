import { clamp } from "@shared/common/clamp";

interface RowEdges {
  index: number;
  top: number;
  bottom: number;
}

export interface DropSpot {
  /** The row below the pointer, or the nearest one. */
  hoverIndex: number;
  insertAfter: boolean;
}

/** Finds the place for a drop at `y`. `rows` are the rows that aren't dragged, `count` is the number of all rows. */
export function resolveDropTargetFromPointer(rows: readonly RowEdges[], y: number, count: number): DropSpot | null {
  const [first] = rows;
  const last = rows.at(-1);
  if (!first || !last) {
    return null;
  }
  if (y < first.top) {
    return { hoverIndex: 0, insertAfter: false };
  }
  if (y > last.bottom) {
    return { hoverIndex: count - 1, insertAfter: true };
  }
  const hit = rows.find(({ top, bottom }) => top <= y && y <= bottom);
  if (hit) {
    return { hoverIndex: hit.index, insertAfter: y - hit.top >= (hit.bottom - hit.top) / 2 };
  }
  const above = rows.findLast(({ bottom }) => bottom < y) ?? first;
  return { hoverIndex: above.index, insertAfter: true };
}

/** The new index of the row that was at `from`. */
export function resolveReorderToIndex(from: number, { hoverIndex, insertAfter }: DropSpot, count: number): number {
  const hover = clamp(hoverIndex, 0, count - 1);
  if (from === -1) {
    return hover;
  }
  if (insertAfter) {
    return from <= hover ? hover : Math.min(hover + 1, count - 1);
  }
  return from < hover ? hover - 1 : hover;
}

/** The index of the row above which the gap opens, or `count` for the end. Null if the drop would change nothing. */
export const resolveDropSlotInsertIndex = (from: number, to: number): number | null =>
  from === -1 || from === to ? null : from < to ? to + 1 : to;
