import { formatTime24 } from "@shared/common/clock-label";
import { t } from "../../base/i18n";
import { daysBetween } from "../../kit/dates/days";
import { formatMonthDay, formatTimeOfDay } from "../../kit/dates/format";
import { shortDay, shortMonthDayYear, WEEKDAY_LABELS } from "../../kit/dates/names";
import { deriveShowDueTime, splitDueDate, toDueInstant } from "./due-dates";

export interface DueLabel {
  text: string | null;
  /** The full date, for the tooltip. */
  title: string | null;
  tone: "today" | "tomorrow" | "overdue" | "default";
}

export function formatDueDisplay(
  iso: string | null | undefined,
  now = new Date(),
  { includeTime = true } = {},
): DueLabel {
  if (!iso) {
    return { text: null, title: null, tone: "default" };
  }
  const due = new Date(iso);
  const { time } = splitDueDate(iso);
  const clock = includeTime && deriveShowDueTime(time) ? formatTime24(time) : null;
  const title = clock ? `${shortMonthDayYear(due)} · ${clock}` : shortMonthDayYear(due);
  const days = daysBetween(now, due);
  if (days === 0) {
    return { text: clock ?? "Today", title, tone: "today" };
  }
  if (days === 1) {
    return { text: "Tomorrow", title, tone: "tomorrow" };
  }
  return { text: relativeDayLabel(due, days, now), title, tone: days < 0 ? "overdue" : "default" };
}

function relativeDayLabel(due: Date, days: number, now: Date): string {
  if (days === -1) {
    return t("Yesterday");
  }
  if (Math.abs(days) < WEEKDAY_LABELS.length) {
    const day = WEEKDAY_LABELS[due.getDay()] ?? "";
    return days < 0 ? t("Last {{day}}", { day }) : day;
  }
  return shortDay(due, now);
}

const NEAR_DAYS = ["Today", "Tomorrow"];

/** "Tomorrow, 5:00 PM" */
export function formatComposeDueChipLabel(dueDate: string, dueTime: string, now = new Date()): string | null {
  if (!dueDate) {
    return null;
  }
  const due = new Date(toDueInstant(dueDate, dueTime));
  const day = NEAR_DAYS[daysBetween(now, due)] ?? formatMonthDay(due);
  return dueTime ? `${day}, ${formatTimeOfDay(due)}` : day;
}
