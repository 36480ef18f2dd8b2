import { clamp } from "@shared/common/clamp";

interface RowEdges {
  index: number;
  top: number;
  bottom: number;
}

export interface DropSpot {
  /** The row that the place is measured against. */
  hoverIndex: number;
  insertAfter: boolean;
}

/** Where a pointer at `y` would drop: `rows` are those that stay, in their order, of `count` in all. */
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

/** The index at which the row from `from` then stands. */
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

/** The row before which the gap opens, `count` for the end; null where nothing would move. */
export const resolveDropSlotInsertIndex = (from: number, to: number): number | null =>
  from === -1 || from === to ? null : from < to ? to + 1 : to;
