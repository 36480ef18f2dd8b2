import type { RecurrenceFrequency } from "@shared/productivity/recurring-tasks";
import { expect, it } from "vitest";
import { localIso } from "../../../testing/tasks";
import { formatRecurringScheduleLabel } from "./schedule-label";

it.each<[RecurrenceFrequency, number, number[], string, string]>([
  ["daily", 3, [], "2026-01-05", "Every 3 days"],
  ["weekly", 2, [], "2026-01-05", "Every other Monday"],
  ["weekly", 3, [0], "2026-01-05", "Every 3 Sundays"],
  ["weekly", 2, [1, 2, 3, 4, 5], "2026-01-05", "Weekdays, every 2 weeks"],
  ["monthly", 1, [], "2026-01-22", "22nd of every month"],
  ["monthly", 2, [], "2026-01-12", "12th of every 2 months"],
])("%s by %i on %j from %s reads %s", (frequency, interval, daysOfWeek, day, label) => {
  const schedule = { frequency, interval, daysOfWeek, dueTime: "18:30", nextDueDate: localIso(day) };
  expect(formatRecurringScheduleLabel(schedule)).toBe(`${label} at 6:30 PM`);
});
