/** A row to draw. `gap` is the height of the rows that are left out just above it. */
export interface DrawnRow {
  index: number;
  gap: number;
}

/** `end` is the first index after the range. */
export interface RowRange {
  start: number;
  end: number;
}

/** The top of each row, followed by the height of the whole list. */
export function rowOffsets(count: number, heightOf: (index: number) => number): Float64Array {
  const offsets = new Float64Array(count + 1);
  for (let index = 0, sum = 0; index < count; index += 1) {
    sum += heightOf(index);
    offsets[index + 1] = sum;
  }
  return offsets;
}

/** The rows between two positions, measured from the top of the list. */
export function rowsInSight(offsets: Float64Array, top: number, bottom: number): RowRange {
  const count = offsets.length - 1;
  const firstBelow = (y: number) => {
    const index = offsets.findIndex((offset) => offset > y);
    return index === -1 ? count + 1 : index;
  };
  return { start: Math.max(firstBelow(top) - 1, 0), end: Math.min(firstBelow(bottom), count) };
}

/**
 * Draws the visible rows, the first and last row of the list, and each kept row with its neighbours. So keyboard and
 * screen readers always find the next row.
 */
export function drawnRows(offsets: Float64Array, { start, end }: RowRange, kept: readonly number[]): DrawnRow[] {
  const count = offsets.length - 1;
  const indices = new Set([
    0,
    count - 1,
    ...Array.from({ length: end - start }, (_, step) => start + step),
    ...kept.flatMap((index) => [index - 1, index, index + 1]),
  ]);
  return [...indices]
    .filter((index) => index >= 0 && index < count)
    .sort((a, b) => a - b)
    .map((index, place, all) => ({ index, gap: (offsets[index] ?? 0) - (offsets[(all[place - 1] ?? -1) + 1] ?? 0) }));
}

/** The first and last row of the longest part without a gap, which leaves out the single rows that are always drawn. */
export function longestRun(rows: readonly DrawnRow[]): [first: number, last: number] {
  let [first, last, start] = [0, -1, 0];
  for (const { index, gap } of rows) {
    if (gap > 0) {
      start = index;
    }
    if (index - start > last - first) {
      [first, last] = [start, index];
    }
  }
  return [first, last];
}
