/*
 * Tests the counts behind the statistics and the text that describes a chart. The cases that
 * depend on time use a fixed Thursday morning in local time, so the week begins on the Sunday four
 * days earlier in any time zone.
 */
import { expect, it } from "vitest";
import {
  computeInsightsTaskStats,
  computeTeamInsightsFromTasks,
  formatChartSummary,
  isTaskOverdueForInsights,
} from "./insights";

/**
 * Months count from 0, so 2 is March. `thisWeek` is the first moment of Sunday, and `lastWeek` is
 * one minute before it.
 */
const now = new Date(2026, 2, 12, 9);
const thisWeek = new Date(2026, 2, 8).toISOString();
const lastWeek = new Date(2026, 2, 7, 23, 59).toISOString();

const open = {
  status: "todo" as const,
  priority: "high" as const,
  category: null,
  categoryId: null,
  dueDate: null,
  completedAt: null,
  updatedAt: lastWeek,
};
const done = { ...open, status: "done" as const };

it("counts open tasks by category, most frequent first, and by every priority", () => {
  // Nothing knows "gone", so it keeps a row of its own under the common label, while "prod" gets a
  // built-in name. Both tasks of "home" share a row, named "Home" after the first one counted and
  // not "House". The finished task is left out of the rows.
  const tasks = [
    open,
    { ...open, categoryId: "gone" },
    { ...open, categoryId: "prod", priority: "low" as const },
    { ...open, categoryId: "home" },
    { ...open, category: { id: "home", name: "House", color: "#111111" } },
    { ...done, categoryId: "prod" },
  ];
  const stats = computeInsightsTaskStats(tasks, [{ id: "home", name: "Home", color: "#222222" }], now);
  expect(stats.byCategory).toEqual([
    { key: "home", label: "Home", count: 2, color: "#222222" },
    { key: "uncategorized", label: "Uncategorized", count: 1, color: "#94a3b8" },
    { key: "gone", label: "Uncategorized", count: 1, color: "#94a3b8" },
    { key: "prod", label: "Product", count: 1, color: "#10b981" },
  ]);
  expect(stats.byPriority.map(({ label, count }) => [label, count])).toEqual([
    ["Urgent", 0],
    ["High", 4],
    ["Medium", 0],
    ["Low", 1],
  ]);
  expect(stats).toMatchObject({ open: 5, completed: 1 });
});

it("counts a personal task that is done and was edited this week as finished this week", () => {
  // The first task was completed last week but edited this week, so only the personal count
  // includes it. The second has no time of completion, and the team's count falls back to its
  // edit.
  const tasks = [{ ...done, updatedAt: thisWeek, completedAt: lastWeek }, { ...done, updatedAt: thisWeek }, done];
  expect(computeInsightsTaskStats(tasks, [], now).completedThisWeek).toBe(2);
  expect(computeTeamInsightsFromTasks(tasks, [], now).completedThisWeek).toBe(1);
});

// A task that is due at this very moment is not overdue yet.
it.each([
  ["todo" as const, 0, false],
  ["todo" as const, -1, true],
  ["done" as const, -1, false],
])("a task that is %s and due %i ms from now is overdue: %s", (status, ms, overdue) => {
  const dueDate = new Date(now.getTime() + ms).toISOString();
  expect(isTaskOverdueForInsights({ status, dueDate }, now)).toBe(overdue);
});

it.each([
  [[0, 0], undefined, "Finished. No data"],
  [[0, 0], "0 in total", "Finished. No data. 0 in total"],
  [[2, 0], "2 in total", "Finished. Mon: 2. 2 in total"],
  [[2, 1], undefined, "Finished. Mon: 2, Tue: 1"],
])("tells a chart of %o with the total %s", ([monday = 0, tuesday = 0], total, text) => {
  const points = [
    { label: "Mon", value: monday },
    { label: "Tue", value: tuesday },
  ];
  expect(formatChartSummary("Finished", points, total)).toBe(text);
});
