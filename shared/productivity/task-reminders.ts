import { msg } from "../i18n/msg";
import type { ALL_REMINDER_MINUTES, TaskPriority } from "./tasks";

type ReminderMinutes = (typeof ALL_REMINDER_MINUTES)[number];
/** The number of minutes before the due time, or null for no reminder. */
export type ReminderOffset = ReminderMinutes | null;

export const REMINDER_LABELS: Readonly<Record<number, string>> = {
  0: msg("At due time"),
  5: msg("5 minutes before"),
  15: msg("15 minutes before"),
  30: msg("30 minutes before"),
  60: msg("1 hour before"),
  120: msg("2 hours before"),
  1440: msg("1 day before"),
  2880: msg("2 days before"),
  10080: msg("1 week before"),
} satisfies Record<ReminderMinutes, string>;

export const reminderMinutesLabel = (offset: number): string | undefined => REMINDER_LABELS[offset];

const DEFAULT_REMINDERS: ReadonlyMap<string, ReminderMinutes> = new Map([
  ["urgent", 1440],
  ["high", 60],
  ["medium", 15],
]);

export const defaultReminderForPriority = (priority: string): ReminderOffset => DEFAULT_REMINDERS.get(priority) ?? null;

interface ReminderState {
  priority: TaskPriority;
  currentReminder: ReminderOffset;
  hasDueDate: boolean;
}

/** The reminder changes with the priority until the user chooses one. */
export function nextReminderAfterPriorityChange({
  priority,
  previousPriority,
  currentReminder,
  hasDueDate,
}: ReminderState & { previousPriority: TaskPriority | null }): ReminderOffset {
  if (!hasDueDate) {
    return null;
  }
  const untouched =
    currentReminder === null ||
    (previousPriority !== null && currentReminder === defaultReminderForPriority(previousPriority));
  return untouched ? defaultReminderForPriority(priority) : currentReminder;
}

export const nextReminderAfterDueDateChange = ({ priority, currentReminder, hasDueDate }: ReminderState) =>
  hasDueDate ? (currentReminder ?? defaultReminderForPriority(priority)) : null;
