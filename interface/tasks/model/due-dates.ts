import { HOUR_MS } from "@shared/common/durations";
import type { Task } from "@shared/productivity/tasks";
import { dayKeyFromDate, daysBetween, twoDigits } from "../../kit/dates/days";

type Instant = string | null | undefined;
type Dated = Pick<Task, "status" | "dueDate">;

const NO_TIME = "00:00";
/** A task without a due date that is moved to a day is due at its end, which isn't meant as a time either. */
const NO_TIMES = ["", NO_TIME, "23:59"];

export const dueDayKey = (iso: Instant): string | null => (iso ? dayKeyFromDate(new Date(iso)) : null);

/** Converts a local day and time. Throws if the day is invalid. */
export const toDueInstant = (day: string, time = ""): string =>
  new Date(`${day}T${normalizeTimeForIso(time)}`).toISOString();

/** Null if there is no day. */
export const combineDueDate = (day: string, time = ""): string | null => (day ? toDueInstant(day, time) : null);

export function splitDueDate(iso: Instant): { date: string; time: string } {
  if (!iso) {
    return { date: "", time: "" };
  }
  const due = new Date(iso);
  return { date: dayKeyFromDate(due), time: `${twoDigits(due.getHours())}:${twoDigits(due.getMinutes())}` };
}

export function normalizeTimeForIso(time: string): string {
  const [hours, minutes, seconds = "00"] = time.trim().split(":");
  return minutes === undefined ? `${NO_TIME}:00` : `${hours}:${minutes}:${seconds.slice(0, 2)}`;
}

export const normalizeDueTimeHm = (time: string, fallback = "09:00"): string =>
  /^\d{2}:\d{2}/.exec(time.trim())?.[0] ?? fallback;

export const deriveShowDueTime = (time: string): boolean => !NO_TIMES.includes(time);

/** Empty if the time only stands for the whole day. */
export const shownDueTime = (time: string): string => (deriveShowDueTime(time) ? time : "");

export const hasDueTime = (iso: Instant): iso is string => deriveShowDueTime(splitDueDate(iso).time);

/** Counts local days: 0 is today, -1 is yesterday. */
export const daysUntilDue = (iso: string, now: Date): number => daysBetween(now, new Date(iso));

export const isDueToday = (iso: Instant, now = new Date()): boolean => (iso ? daysUntilDue(iso, now) === 0 : false);

export const isDueBeforeToday = (iso: Instant, now = new Date()): boolean => (iso ? daysUntilDue(iso, now) < 0 : false);

export const isTaskOverdue = (task: Dated, now = new Date()): boolean =>
  task.status !== "done" && isDueBeforeToday(task.dueDate, now);

/** True even if the time has already passed today, because a task is only overdue from the next day on. */
export function isDueSoon(task: Dated, now = new Date(), hours = 24): boolean {
  if (task.status === "done" || !task.dueDate || isTaskOverdue(task, now)) {
    return false;
  }
  return Date.parse(task.dueDate) - now.getTime() <= hours * HOUR_MS;
}
