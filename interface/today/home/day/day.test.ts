import type { Task } from "@shared/productivity/tasks";
import { afterAll, describe, expect, it, vi } from "vitest";
import { addDays, weekStart } from "../../../kit/dates/days";
import { localIso, makeTask } from "../../../testing/tasks";
import { countDelta, formatOverdueLabel, formatTomorrowTime, todaySummaryLine } from "./labels";
import { resolveTodayLoopPhase } from "./phase";
import { completedOn, splitTodayTasks, tasksDueOn, weekStats } from "./selection";

// The clocks go forward on 29 March 2026 and back on 25 October, both Sundays.
vi.stubEnv("TZ", "Europe/Stockholm");
afterAll(() => vi.unstubAllEnvs());

const at = (dayAndTime: string) => new Date(localIso(dayAndTime));
const due = (title: string, more: Partial<Task> = {}) => makeTask({ title, dueDate: localIso(title), ...more });
const titles = (tasks: readonly Task[]) => tasks.map(({ title }) => title);

describe.each([
  ["2026-03-28", "2026-03-29", "2026-03-30", "2026-03-23"],
  ["2026-10-24", "2026-10-25", "2026-10-26", "2026-10-19"],
])("around a change of the clocks after %s", (saturday, sunday, monday, mondayBefore) => {
  const now = at(`${sunday} 23:30`);

  it("separates overdue tasks from those of today and tomorrow", () => {
    expect(at(saturday).getTimezoneOffset()).not.toBe(at(monday).getTimezoneOffset());
    const tasks = [
      due(`${monday} 23:59`),
      due(`${sunday} 23:59`, { status: "done" }),
      due(`${saturday} 23:59`),
      due(`${saturday} 10:00`, { status: "done" }),
      due(`${sunday} 10:00`, { archivedAt: localIso(sunday) }),
      due(sunday),
      due(monday),
      makeTask(),
    ];
    const { overdue, dueToday } = splitTodayTasks(tasks, now);
    expect([titles(overdue), titles(dueToday)]).toEqual([[`${saturday} 23:59`], [`${sunday} 23:59`, sunday]]);
    expect(titles(tasksDueOn(tasks, addDays(now, 1)))).toEqual([monday, `${monday} 23:59`]);
  });

  it("counts the week from Monday, and lateness by the day", () => {
    expect([weekStart(now), weekStart(at(monday))]).toEqual([at(mondayBefore), at(monday)]);
    const finished = (when: string, dueOn?: string) =>
      makeTask({ status: "done", completedAt: localIso(when), dueDate: dueOn ? localIso(dueOn) : null });
    const tasks = [
      finished(mondayBefore),
      finished(`${sunday} 23:00`, sunday),
      finished(saturday, monday),
      finished(sunday, `${saturday} 23:59`),
    ];
    expect(weekStats(tasks, now)).toEqual({ done: 4, onTimePercent: 67 });
    expect(weekStats(tasks.slice(0, 1), now)).toEqual({ done: 1, onTimePercent: null });
    expect(weekStats(tasks, at(monday)).done).toBe(0);
    expect(completedOn(tasks, now)).toEqual([tasks[1], tasks[3]]);
  });
});

it.each([
  [null, 8, 9, "morning"],
  [null, 9, 9, "now"],
  [null, 16, 9, "now"],
  ["noon", 17, 9, "evening"],
  [null, 17, 18, "morning"],
  [null, 0, 0, "now"],
  ["evening", 8, 12, "evening"],
])("the address %s at %i with a cut-off of %i is the phase %s", (query, hour, cutoff, phase) =>
  expect(resolveTodayLoopPhase(query, hour, cutoff)).toBe(phase),
);

it("names days and times in the lists of the home page", () => {
  const late = (day: string) => formatOverdueLabel(localIso(day), at("2026-03-30 00:10"));
  expect(["2026-03-29", "2026-03-24", "2026-03-23"].map(late)).toEqual(["Yesterday", "Tue", "Mar 23"]);
  const time = (clock: string) => formatTomorrowTime(localIso(`2026-03-30 ${clock}`)).replace(/\s/g, " ");
  expect(["00:00", "23:59", "09:30"].map(time)).toEqual(["All day", "All day", "9:30 AM"]);
  expect([todaySummaryLine(0, 0), todaySummaryLine(1, 0), todaySummaryLine(0, 2), todaySummaryLine(3, 1)]).toEqual([
    null,
    "1 task left.",
    "2 habits to check off.",
    "3 tasks left and 1 habit to check off.",
  ]);
  expect([0, 3, 5].map((before) => countDelta(before && 3, before, "yesterday"))).toEqual([
    null,
    "Same as yesterday",
    "2 fewer than yesterday",
  ]);
});
