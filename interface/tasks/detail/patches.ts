import { nextReminderAfterDueDateChange, nextReminderAfterPriorityChange } from "@shared/productivity/task-reminders";
import type { Task, TaskPriority } from "@shared/productivity/tasks";
import { combineDueDate, splitDueDate } from "../model/due-dates";
import type { TaskPatch } from "../store/context";

/** Also changes the reminder, as the form does. */
export const buildPriorityPatch = (task: Task, priority: TaskPriority): TaskPatch =>
  priority === task.priority
    ? { priority }
    : {
        priority,
        reminderMinutesBefore: nextReminderAfterPriorityChange({
          priority,
          previousPriority: task.priority,
          currentReminder: task.reminderMinutesBefore,
          hasDueDate: task.dueDate !== null,
        }),
      };

/** Keeps the time of day. */
export const buildDueDatePatch = (task: Task, day: string): TaskPatch => ({
  dueDate: combineDueDate(day, splitDueDate(task.dueDate).time),
  reminderMinutesBefore: nextReminderAfterDueDateChange({
    priority: task.priority,
    currentReminder: task.reminderMinutesBefore,
    hasDueDate: day !== "",
  }),
});
