import { nextReminderAfterDueDateChange, nextReminderAfterPriorityChange } from "@shared/productivity/task-reminders";
import type { Task, TaskPriority } from "@shared/productivity/tasks";
import { combineDueDate, splitDueDate } from "../model/due-dates";
import type { TaskPatch } from "./pending-task";

/** The reminder follows, as in the form. */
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

/** The time of day stays. */
export const buildDueDatePatch = (task: Task, day: string): TaskPatch => ({
  dueDate: combineDueDate(day, splitDueDate(task.dueDate).time),
  reminderMinutesBefore: nextReminderAfterDueDateChange({
    priority: task.priority,
    currentReminder: task.reminderMinutesBefore,
    hasDueDate: day !== "",
  }),
});
