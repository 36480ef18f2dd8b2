import { addDays, shiftMonthsClamped } from "../../kit/dates/days";
import { formatLongDate } from "../../kit/dates/format";
import { MONTHS, shortMonthDay, shortMonthDayYear } from "../../kit/dates/names";
import type { CalendarMode } from "./address";

const WEEK_DAYS = 7;

/** Noon of the week's Sunday. */
export const startOfWeek = (date: Date): Date =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() - date.getDay(), 12);

export const shiftCalAnchor = (mode: CalendarMode, anchor: Date, direction: 1 | -1): Date =>
  mode === "month"
    ? shiftMonthsClamped(anchor, direction)
    : addDays(anchor, direction * (mode === "week" ? WEEK_DAYS : 1));

export function formatCalPeriodLabel(mode: CalendarMode, anchor: Date): string {
  if (mode === "day") {
    return formatLongDate(anchor);
  }
  if (mode === "month") {
    return `${MONTHS[anchor.getMonth()]} ${anchor.getFullYear()}`;
  }
  const first = startOfWeek(anchor);
  const last = addDays(first, WEEK_DAYS - 1);
  if (first.getMonth() === last.getMonth()) {
    return `${MONTHS[first.getMonth()]} ${first.getDate()} – ${last.getDate()}, ${last.getFullYear()}`;
  }
  const from = first.getFullYear() === last.getFullYear() ? shortMonthDay(first) : shortMonthDayYear(first);
  return `${from} – ${shortMonthDayYear(last)}`;
}

export const buildWeekDays = (anchor: Date): Date[] =>
  Array.from({ length: WEEK_DAYS }, (_, index) => addDays(startOfWeek(anchor), index));
