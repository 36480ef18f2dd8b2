import { expect, it } from "vitest";
import { makeTask } from "../../../testing/tasks";
import { arrowsAmong, buildDependencyPaths } from "./arrows";
import type { TimelineRow } from "./rows";

const row = (id: string, startIndex: number, endIndex: number): TimelineRow => ({
  task: makeTask({ id }),
  kind: "bar",
  startIndex,
  endIndex,
  visible: true,
});

it.each([
  ["a", "c", ["M 5 0.5 H 5.4 V 2.5 H 6"]],
  ["a", "b", ["M 5 0.5 H 5.4 V 1 H 4.6 V 1.5 H 5"]],
  ["c", "b", ["M 8 2.5 H 8.4 V 2 H 4.6 V 1.5 H 5"]],
  ["a", "undated", []],
])("draws the arrow from %s to %s", (predecessorId, successorId, paths) => {
  const rows = [row("a", 2, 4), row("b", 5, 5), row("c", 6, 7)];
  const arrows = buildDependencyPaths(rows, [{ predecessorId, successorId, conflict: false }]);
  expect(arrows.map(({ draw }) => draw().d)).toEqual(paths);
});

// Moving an end by 7 rows moves it by whole dashes.
it.each([
  ["0", "1000", "M 5 98.5 H 5.4 V 99 H 1.6 V 202.5 H 2"],
  ["1000", "150", "M 5 202.5 H 5.4 V 202 H 1.6 V 150.5 H 2"],
])(
  "draws no more than the visible part of the long arrow from row %s to row %s",
  (predecessorId, successorId, path) => {
    const rows = Array.from({ length: 1001 }, (_, index) => row(String(index), 2, 4));
    const arrows = buildDependencyPaths(rows, [{ predecessorId, successorId, conflict: true }]);
    expect(arrowsAmong(arrows, 130, 180).map(({ d }) => d)).toEqual([path]);
  },
);
