import type { RecurringTask } from "@shared/productivity/recurring-tasks";

type Schedule = Pick<RecurringTask, "frequency" | "interval" | "daysOfWeek" | "nextDueDate">;

// Days are those of this computer's time zone, as if the user were here.

const startOfTomorrow = (now: Date) => new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);

export const hasDayCome = ({ nextDueDate }: Schedule, now: Date): boolean =>
  new Date(nextDueDate) < startOfTomorrow(now);

/** Returns the first due date after today. */
export function nextDueDateAfter(schedule: Schedule, now: Date): string {
  const due = new Date(schedule.nextDueDate);
  while (due < startOfTomorrow(now)) {
    due.setDate(due.getDate() + daysToNextTime(schedule, due));
  }
  return due.toISOString();
}

function daysToNextTime({ frequency, interval, daysOfWeek = [] }: Schedule, due: Date): number {
  if (frequency === "daily") {
    return interval;
  }
  if (frequency === "weekly") {
    const weekday = due.getDay();
    const days = daysOfWeek.length > 0 ? daysOfWeek : [weekday];
    const later = days.filter((day) => day > weekday);
    return (later.length > 0 ? Math.min(...later) : Math.min(...days) + 7 * interval) - weekday;
  }
  const [year, month, day] = [due.getFullYear(), due.getMonth(), due.getDate()];
  // In months that are too short for the day, the task is due on the last one.
  const next = Math.min(Date.UTC(year, month + interval, day), Date.UTC(year, month + interval + 1, 0));
  return (next - Date.UTC(year, month, day)) / 86_400_000;
}
