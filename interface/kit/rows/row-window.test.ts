import { expect, it } from "vitest";
import { drawnRows, longestRun, rowOffsets, rowsInSight } from "./row-window";

const offsets = rowOffsets(1000, () => 10);

it.each([
  ["at the top", 0, 100, { start: 0, end: 11 }],
  ["in the middle", 5000, 5100, { start: 500, end: 511 }],
  ["at the end", 9900, 10_000, { start: 990, end: 1000 }],
  ["below the window", -900, -800, { start: 0, end: 0 }],
  ["above the window", 20_000, 20_100, { start: 1000, end: 1000 }],
])("finds the rows in sight of a list %s", (_, top, bottom, range) => {
  expect(rowsInSight(offsets, top, bottom)).toEqual(range);
});

it("draws the rows in sight, the first, the last and the focused one, and leaves room for the others", () => {
  const rows = drawnRows(offsets, { start: 500, end: 502 }, [40]);
  expect(rows.map(({ index }) => index)).toEqual([0, 39, 40, 41, 500, 501, 999]);
  expect(rows.reduce((height, { gap }) => height + gap + 10, 0)).toBe(10_000);
});

it.each([
  [500, 520, [500, 519]],
  [1, 20, [0, 19]],
])("draws the arrows of rows %i to %i, not of the single rows that are always there", (start, end, run) =>
  expect(longestRun(drawnRows(offsets, { start, end }, [40]))).toEqual(run),
);

it("draws nothing of a range that the list has lost", () => {
  expect(
    drawnRows(
      rowOffsets(0, () => 10),
      { start: 5, end: 9 },
      [],
    ),
  ).toEqual([]);
});
