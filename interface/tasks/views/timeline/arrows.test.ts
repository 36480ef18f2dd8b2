import { expect, it } from "vitest";
import { makeTask } from "../../../testing/tasks";
import { buildDependencyPaths } from "./arrows";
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
  expect(buildDependencyPaths(rows, [{ predecessorId, successorId, conflict: false }]).map(({ d }) => d)).toEqual(
    paths,
  );
});
