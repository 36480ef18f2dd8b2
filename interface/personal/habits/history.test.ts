import type { HabitSummary } from "@shared/productivity/habits";
import { expect, it } from "vitest";
import { aHabit } from "../../testing/library";
import { buildHabitHistoryCells, formatHabitHistorySummary } from "./history";
import { formatHabitScheduleLabel } from "./schedule-label";
import { createOptimisticCheckIn, habitSummaryRange } from "./summary";
import { buildTodayHabitRows } from "./today-rows";

const MONDAY = "2026-03-09";

const summaryOf = (checkIns: [date: string, count: number][], currentStreak = 0): HabitSummary => ({
  from: "2026-03-01",
  to: MONDAY,
  habits: [
    {
      habit: aHabit("h"),
      checkIns: checkIns.map(([date, count]) => createOptimisticCheckIn("h", date, count)),
      currentStreak,
      bestStreak: 0,
    },
  ],
});

it("shows for each day whether the habit was done, missed or not due", () => {
  const createdAt = new Date(2026, 2, 7, 12).toISOString();
  const habit = aHabit("h", { frequency: "weekly", daysOfWeek: [1, 3, 5], createdAt });
  const cells = buildHabitHistoryCells(habit, summaryOf([["2026-03-03", 1]]), MONDAY, 10);
  expect(cells.map(({ state }) => state).join(" ")).toBe("unknown before before done missed off missed off off due");
  expect(formatHabitHistorySummary(cells)).toBe("Last 10 days: 1 done, 2 missed");
});

it("counts 14 days back over a leap day", () =>
  expect(habitSummaryRange(new Date(2028, 2, 1))).toEqual({ from: "2028-02-17", to: "2028-03-01" }));

it.each([
  [3, [1, 1], 0, true, "2 of 3"],
  [3, [5], 0, true, "3 of 3"],
  [1, [], 4, false, "4-day streak"],
  [1, [], 0, false, null],
])(
  "today's row for a target of %i with the counts %j and a streak of %i",
  (targetCount, counts, streak, done, meta) => {
    const habits = [aHabit("h", { targetCount }), aHabit("off", { frequency: "weekly", daysOfWeek: [2] })];
    const summary = summaryOf(
      counts.map((count) => [MONDAY, count]),
      streak,
    );
    expect(buildTodayHabitRows(habits, summary, MONDAY)).toMatchObject([{ done, meta }]);
  },
);

it.each([
  ["daily", [], 1, "Every day"],
  ["daily", [], 7, "7 times a day"],
  ["weekly", [], 1, "Weekly"],
  ["weekly", [], 2, "2 times a week"],
  ["weekly", [6, 2], 3, "3 times a week · Tue, Sat"],
] as const)("a %s habit on %j, %i times, reads %s", (frequency, days, targetCount, label) =>
  expect(formatHabitScheduleLabel({ frequency, daysOfWeek: [...days], targetCount })).toBe(label),
);
