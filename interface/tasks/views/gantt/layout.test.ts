import { expect, it } from "vitest";
import { localIso, makeTask } from "../../../testing/tasks";
import { resolveTodayMarkerLeft } from "../geometry";
import { buildGanttBar, buildGanttRange, buildProjectGroups, buildRulerCells } from "./layout";

const NOW = new Date(localIso("2026-03-23 18:00"));

it.each([
  ["day", "Fr 20", Array(14).fill(1), 3, 25],
  ["week", "Mar 16 2026", Array(6).fill(7), 1, 17.86],
  ["quarter", "Q1 2026", [90, 90, 90, 90, 5], 0, 8.36],
] as const)("the ruler by %s begins with %s", (zoom, first, spans, todayCell, todayLeft) => {
  const { days } = buildGanttRange(zoom, NOW);
  const cells = buildRulerCells(zoom, days);
  expect(`${cells[0]?.topLabel} ${cells[0]?.bottomLabel}`).toBe(first);
  expect(cells.map((cell) => cell.colSpan)).toEqual(spans);
  expect(cells.findIndex((cell) => cell.isToday)).toBe(todayCell);
  expect(Number.parseFloat(resolveTodayMarkerLeft(days) ?? "")).toBeCloseTo(todayLeft);
});

it.each([
  ["2026-03-13", "2026-03-23", 0, 4, "Mar 13 → Mar 23"],
  [null, "2026-03-03", 0, 1, "Mar 3"],
  ["2026-03-30", "2026-03-22", 2, 1, "Mar 30 → Mar 22"],
  ["2026-03-30", "2026-03-30", 10, 1, "Mar 30"],
])("the bar from %s to %s begins in column %i and covers %i", (start, due, column, days, label) => {
  const task = makeTask({ startDate: start && localIso(start), dueDate: localIso(due) });
  const bar = buildGanttBar(task, buildGanttRange("day", NOW));
  const inDays = (share = "") => Math.round((Number.parseFloat(share) / 100) * 14);
  expect([inDays(bar?.position.left), inDays(bar?.position.width), bar?.barLabel]).toEqual([column, days, label]);
});

it("lists what has no project first", () => {
  const tasks = ["b", null, "a", "b"].map((projectId) => makeTask({ projectId }));
  const groups = buildProjectGroups(tasks, (id) => (id === "b" ? "Bikes" : null));
  expect(groups.map(({ label, tasks }) => `${label} ${tasks.length}`)).toEqual([
    "No project 1",
    "Bikes 2",
    "Project a… 1",
  ]);
});
