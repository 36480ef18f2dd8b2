import { buildCalendarMonthGrid, dayKeyFromDate, parseDayKey } from "../../../kit/dates/days";
import { formatTodayHeading } from "../../../kit/dates/format";
import { buildWeekDays } from "../period";

export type GridMode = "week" | "month";

export interface CalendarGridDay {
  dateKey: string;
  /** Of the month. */
  day: number;
  /** Whether the day belongs to the month that is shown. Always true in a week. */
  inMonth: boolean;
  isToday: boolean;
  isPast: boolean;
}

/** The days of a month (six weeks) or of one week. Weeks start on Sunday. */
export function buildGridDays(mode: GridMode, anchor: Date, todayKey = dayKeyFromDate(new Date())): CalendarGridDay[] {
  const cells =
    mode === "month"
      ? buildCalendarMonthGrid(anchor)
      : buildWeekDays(anchor).map((date) => ({ dayKey: dayKeyFromDate(date), inMonth: true }));
  return cells.map(({ dayKey, inMonth }) => ({
    dateKey: dayKey,
    day: parseDayKey(dayKey).getDate(),
    inMonth,
    isToday: dayKey === todayKey,
    isPast: dayKey < todayKey,
  }));
}

const AGENDA_START_HOUR = 6;
const AGENDA_END_HOUR = 22;

/** The hours of a day view. Extended if there are earlier or later entries. */
export function agendaHours(usedHours: readonly number[] = []): number[] {
  const first = Math.min(AGENDA_START_HOUR, ...usedHours);
  const last = Math.max(AGENDA_END_HOUR, ...usedHours);
  return Array.from({ length: last - first + 1 }, (_, index) => first + index);
}

/** "Tuesday, March 4" */
export const formatCalendarDayLabel = (dateKey: string): string => formatTodayHeading(parseDayKey(dateKey));

/** "6 AM" */
export const formatCalendarHourLabel = (hour: number): string => `${hour % 12 || 12} ${hour < 12 ? "AM" : "PM"}`;
