import { expect, it } from "vitest";
import { makeTask } from "../../testing/tasks";
import { computeCriticalPath } from "./critical-path";

const day = (number: number) => new Date(Date.UTC(2026, 0, number)).toISOString();

/** "a2" is a task of two days. A capital letter means that it is completed. "ab" means that b waits for a. */
it.each([
  ["a2 b5 c5", "", "b"],
  ["a2 b3 c4", "ab", "ab"],
  ["a2 b2 c1 d1", "ad bc", "bc"],
  ["a1 b3 c1", "ac bc xa", "bc"],
  ["a2 B9 c3", "aB Bc", "c"],
  ["a1 b1 c9", "ab ba", ""],
  ["A1", "", ""],
])("of %s with the dependencies %j the critical path is %j", (planned, edges, path) => {
  const tasks = planned
    .split(" ")
    .map(([id = "", days]) =>
      makeTask({ id, status: /[A-Z]/.test(id) ? "done" : "todo", startDate: day(1), dueDate: day(Number(days)) }),
    );
  const dependencies = edges
    .split(" ")
    .map(([predecessorTaskId = "", successorTaskId = ""]) => ({ predecessorTaskId, successorTaskId }));
  expect([...computeCriticalPath(tasks, dependencies)].sort().join("")).toBe(path);
});
