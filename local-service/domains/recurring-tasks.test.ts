/*
 * Tests the date calculation of recurring tasks by itself, and then the minute run that creates
 * tasks from them. The table passes in both the due date and the current day, so its cases don't
 * depend on the clock. The second test starts a service and compares its tasks before and after
 * runs at two different times.
 */
import { expect, it, onTestFinished } from "vitest";
import { runMinute } from "../minute-timer";
import { startService } from "../server";
import { nextDueDateAfter } from "./recurring-schedule";
import { recurringTasks } from "./recurring-tasks";
import { tasks } from "./task-records";

/**
 * Without a zone in the text, the date is read as local time, which matches the local days that
 * the schedule counts in.
 */
const at = (day: string) => new Date(`2026-${day}T09:00`);

// March 11 is a Wednesday.
it.each([
  ["daily", 3, [], "03-11", "03-11", "03-14"],
  ["daily", 3, [], "03-11", "03-20", "03-23"],
  ["weekly", 1, [1, 2, 3, 4, 5], "03-13", "03-13", "03-16"],
  ["weekly", 2, [1, 4], "03-09", "03-09", "03-12"],
  ["weekly", 2, [1, 4], "03-12", "03-12", "03-23"],
  ["weekly", 1, [], "03-11", "03-11", "03-18"],
  ["monthly", 1, [], "01-31", "01-31", "02-28"],
] as const)(
  "finds the next day of a recurring task: %s, every %i, on %j, due %s: after %s comes %s",
  (frequency, interval, days, due, today, next) => {
    const schedule = { frequency, interval, daysOfWeek: [...days], nextDueDate: at(due).toISOString() };
    // For example, March 12 is a Thursday (4), and with days 1 and 4 no later day is left in that
    // week. The step is 1 + 7 * 2 - 4 = 11 days, which gives March 23.
    expect(nextDueDateAfter(schedule, at(today))).toBe(at(next).toISOString());
  },
);

it("creates one task for each active recurring task that is due, in the same team or project", async () => {
  const running = await startService();
  onTestFinished(() => running.stop());
  const { service } = running;
  const before = tasks.all(service).length;
  const made = () => tasks.all(service).slice(before);
  runMinute(service, new Date());
  expect(made()).toEqual([]);

  const due = recurringTasks
    .all(service)
    .filter(({ record }) => record.status === "active")
    .map(({ owner, team, record: { id, title, nextDueDate, visibility } }) => ({
      owner,
      team,
      record: { title, recurringTaskId: id, dueDate: nextDueDate, ...(team && { visibility }) },
    }));
  const later = new Date(Date.now() + 60 * 86_400_000);
  runMinute(service, later);
  // The first run has moved the due dates past this day, so the second must add nothing. An extra
  // task would make the arrays differ in length.
  runMinute(service, later);
  expect(made()).toMatchObject(due);
});
