import type { TimelineRow } from "./rows";

export interface TimelineEdge {
  predecessorId: string;
  successorId: string;
  conflict: boolean;
}

/** The length, in days, of an arrow's horizontal part before it turns. */
const STUB = 0.4;

/** The arrows' coordinates, in days and rows. `rows` are the first and last row that an arrow touches. */
export function buildDependencyPaths(rows: readonly TimelineRow[], edges: readonly TimelineEdge[]) {
  const places = new Map(rows.map((row, index) => [row.task.id, { row, index }]));
  return edges.flatMap(({ predecessorId, successorId, conflict }) => {
    const [from, to] = [places.get(predecessorId), places.get(successorId)];
    if (!from || !to) {
      return [];
    }
    const [x1, y1, x2, y2] = [from.row.endIndex + 1, from.index + 0.5, to.row.startIndex, to.index + 0.5];
    const doublingBack = x2 < x1 + STUB ? ` V ${y1 < y2 ? y1 + 0.5 : y1 - 0.5} H ${x2 - STUB}` : "";
    return {
      d: `M ${x1} ${y1} H ${x1 + STUB}${doublingBack} V ${y2} H ${x2}`,
      conflict,
      head: { x: x2, y: y2 },
      rows: { first: Math.min(from.index, to.index), last: Math.max(from.index, to.index) },
    };
  });
}
