import { type ReminderOffset, reminderMinutesLabel } from "@shared/productivity/task-reminders";
import { ALL_REMINDER_MINUTES } from "@shared/productivity/tasks";
import { t } from "../../base/i18n";
import { dayKeyFromDate } from "../../kit/dates/days";
import { combineDueDate } from "../model/due-dates";

export const buildReminderSelectOptions = () =>
  ALL_REMINDER_MINUTES.map((minutes) => ({ value: String(minutes), label: t(reminderMinutesLabel(minutes) ?? "") }));

/** The minutes of an option, or no reminder if the value isn't a number. */
export const parseReminderValue = (value: string): ReminderOffset =>
  ALL_REMINDER_MINUTES.find((minutes) => String(minutes) === value) ?? null;

/** A reminder needs a due date. If there is none, it is set to today. */
export const reminderFormPatch = (minutes: ReminderOffset, dueDay: string) => ({
  reminderMinutesBefore: minutes,
  ...(minutes !== null && !dueDay && { dueDate: dayKeyFromDate(new Date()) }),
});

export const reminderUpdatePatch = (minutes: ReminderOffset, dueDay: string, dueTime: string) => ({
  reminderMinutesBefore: minutes,
  ...(minutes !== null && { dueDate: combineDueDate(dueDay || dayKeyFromDate(new Date()), dueTime) }),
});
