import { expect, it } from "vitest";
import {
  nextReminderAfterDueDateChange,
  nextReminderAfterPriorityChange,
  type ReminderOffset,
  reminderMinutesLabel,
} from "./task-reminders";
import type { TaskPriority } from "./tasks";
import { ALL_REMINDER_MINUTES } from "./tasks";

it.each<[TaskPriority | null, TaskPriority, ReminderOffset, boolean, ReminderOffset]>([
  ["medium", "urgent", 15, true, 1440],
  ["medium", "urgent", 30, true, 30],
  ["medium", "urgent", 15, false, null],
  ["medium", "urgent", null, true, 1440],
  ["medium", "low", 15, true, null],
  [null, "urgent", 15, true, 15],
])(
  "a change of priority from %s to %s, with the reminder %s (due date: %s), sets the reminder %s",
  (previousPriority, priority, currentReminder, hasDueDate, next) => {
    expect(nextReminderAfterPriorityChange({ priority, previousPriority, currentReminder, hasDueDate })).toBe(next);
  },
);

it.each<[ReminderOffset, boolean, ReminderOffset]>([
  [null, true, 60],
  [0, true, 0],
  [60, false, null],
])("a new due date keeps a chosen reminder: %s (due date: %s) gives %s", (currentReminder, hasDueDate, next) => {
  expect(nextReminderAfterDueDateChange({ priority: "high", currentReminder, hasDueDate })).toBe(next);
});

it("offers reminders from the shortest to the longest", () => {
  expect(ALL_REMINDER_MINUTES).toEqual([0, 5, 15, 30, 60, 120, 1440, 2880, 10080]);
  expect(ALL_REMINDER_MINUTES.map(reminderMinutesLabel)).not.toContain(undefined);
  expect(reminderMinutesLabel(45)).toBeUndefined();
});
