import type { TimelineRow } from "./rows";

export interface TimelineEdge {
  predecessorId: string;
  successorId: string;
  conflict: boolean;
}

/** The length, in days, of an arrow's horizontal part before it turns. */
const STUB = 0.4;

/** The first and last row that an arrow touches, or that are drawn. */
interface RowSpan {
  first: number;
  last: number;
}

/** The arrows' coordinates, in days and rows. */
export function buildDependencyPaths(rows: readonly TimelineRow[], edges: readonly TimelineEdge[]) {
  const places = new Map(rows.map((row, index) => [row.task.id, { row, index }]));
  return edges.flatMap(({ predecessorId, successorId, conflict }) => {
    const [from, to] = [places.get(predecessorId), places.get(successorId)];
    if (!from || !to) {
      return [];
    }
    const [x1, x2] = [from.row.endIndex + 1, to.row.startIndex];
    const rows: RowSpan = { first: Math.min(from.index, to.index), last: Math.max(from.index, to.index) };
    /** The arrow as it is seen in the drawn rows. */
    const draw = (drawn = rows) => {
      const [y1, y2] = [nearestRow(from.index, drawn) + 0.5, nearestRow(to.index, drawn) + 0.5];
      const doublingBack = x2 < x1 + STUB ? ` V ${y1 < y2 ? y1 + 0.5 : y1 - 0.5} H ${x2 - STUB}` : "";
      return { d: `M ${x1} ${y1} H ${x1 + STUB}${doublingBack} V ${y2} H ${x2}`, head: { x: x2, y: y2 } };
    };
    return { conflict, rows, draw };
  });
}

/** Arrows are drawn for whole blocks of rows, so that most steps of scrolling change none of them. */
const BLOCK = 50;

/** The arrows that touch the drawn rows. */
export function arrowsAmong(arrows: ReturnType<typeof buildDependencyPaths>, firstRow: number, lastRow: number) {
  const first = firstRow - (firstRow % BLOCK);
  const last = lastRow - (lastRow % BLOCK) + BLOCK - 1;
  return arrows
    .filter(({ rows }) => rows.first <= last && rows.last >= first)
    .map(({ conflict, draw }) => ({ conflict, ...draw({ first, last }) }));
}

/** The length of a dash and its gap, in pixels. */
const DASH = 7;

/**
 * Dividing a line into thousands of dashes would stop the window at each step of scrolling. So an end that isn't drawn
 * moves next to the drawn rows, by a number of rows that leaves all dashes in their places, whatever a row's height.
 */
function nearestRow(row: number, { first, last }: RowSpan): number {
  if (row < first) {
    return first - 1 - ((first - 1 - row) % DASH);
  }
  return row > last ? last + 1 + ((row - last - 1) % DASH) : row;
}
