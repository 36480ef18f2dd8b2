import { formatTime24 } from "@shared/common/clock-label";
import { t } from "../../base/i18n";
import { daysBetween } from "../../kit/dates/days";
import { formatDateShort, formatMonthDay, formatShortWeekday, formatTimeOfDay } from "../../kit/dates/format";
import { shortDay, shortMonthDayYear, WEEKDAY_LABELS } from "../../kit/dates/names";
import { deriveShowDueTime, splitDueDate, toDueInstant } from "./due-dates";

export interface DueLabel {
  text: string | null;
  /** The full date, for the tooltip. */
  title: string | null;
  tone: "today" | "tomorrow" | "overdue" | "default";
}

/** The label is English in every language. With `inSentence` it is translated, to fit into a translated sentence. */
export function formatDueDisplay(
  iso: string | null | undefined,
  now = new Date(),
  { includeTime = true, inSentence = false } = {},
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
    return { text: clock ?? (inSentence ? t("Today").toLowerCase() : "Today"), title, tone: "today" };
  }
  if (days === 1) {
    return { text: inSentence ? t("Tomorrow").toLowerCase() : "Tomorrow", title, tone: "tomorrow" };
  }
  return { text: relativeDayLabel(due, days, now, inSentence), title, tone: days < 0 ? "overdue" : "default" };
}

function relativeDayLabel(due: Date, days: number, now: Date, inSentence: boolean): string {
  if (days === -1) {
    return t("Yesterday");
  }
  if (Math.abs(days) < WEEKDAY_LABELS.length) {
    if (days < 0) {
      return t("Last {{day}}", { day: formatShortWeekday(due) });
    }
    return inSentence ? formatShortWeekday(due) : (WEEKDAY_LABELS[due.getDay()] ?? "");
  }
  if (!inSentence) {
    return shortDay(due, now);
  }
  return due.getFullYear() === now.getFullYear() ? formatMonthDay(due) : formatDateShort(due.toISOString());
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
