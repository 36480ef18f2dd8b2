import { DAY_MS } from "@shared/common/durations";
import { DAY_KEY_PATTERN } from "@shared/common/fields";

export const twoDigits = (value: number): string => String(value).padStart(2, "0");

/** A local day such as "2026-03-05". Day keys can be compared as text. */
export const dayKeyFromDate = (date: Date): string =>
  [String(date.getFullYear()).padStart(4, "0"), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join("-");

/** True for every key that `parseDayKey` makes a date of, even if there is no such day. */
export const isValidDayKey = (text: string): boolean =>
  DAY_KEY_PATTERN.test(text) && !Number.isNaN(parseDayKey(text).getTime());

/**
 * Noon of the day, since clock changes never skip noon. Days that don't exist roll over: 30 February becomes 2 March.
 */
export const parseDayKey = (key: string): Date => new Date(`${key}T12:00:00`);

/**
 * Noon of the day, or null if there is no such day. The first and last year that a key can name are left out, because a
 * calendar also shows the days around it.
 */
export function parseDateKey(text: string): Date | null {
  const date = parseDayKey(text);
  const hasNeighbours = text > "0001" && text < "9999";
  return hasNeighbours && isValidDayKey(text) && dayKeyFromDate(date) === text ? date : null;
}

/** Keeps the time of day, even if the clocks change in between. */
export function addDays(date: Date, days: number): Date {
  const moved = new Date(date);
  moved.setDate(date.getDate() + days);
  return moved;
}

/** Numbers the local days, independent of clock changes. */
const dayNumber = (date: Date): number => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS;

/** Negative if `to` is before `from`. */
export const daysBetween = (from: Date, to: Date): number => dayNumber(to) - dayNumber(from);

/** Midnight at the start of the day. */
export const startOfLocalDay = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), date.getDate());

/** Midnight at the start of the week's Monday. */
export const weekStart = (date: Date): Date => startOfLocalDay(addDays(date, -((date.getDay() + 6) % 7)));

/** Midnight at the start of the day. Not checked, like `parseDayKey`. */
export const dayFromKey = (key: string): Date => startOfLocalDay(parseDayKey(key));

/** The due date after a move to another day. It keeps its time; without one, it is due at the end of the day. */
export function dueOnDay(iso: string | null | undefined, day: Date): string {
  const before = iso ? new Date(iso) : null;
  const due = new Date(day);
  due.setHours(before?.getHours() ?? 23, before?.getMinutes() ?? 59, 0, 0);
  return due.toISOString();
}

export const isSameDay = (a: Date, b: Date): boolean => dayKeyFromDate(a) === dayKeyFromDate(b);

/** Months are represented by midnight of their first day. */
export const addMonths = (date: Date, delta: number): Date => new Date(date.getFullYear(), date.getMonth() + delta, 1);
export const startOfMonth = (date: Date): Date => addMonths(date, 0);

export const monthAnchorFromDayKey = (key: string): Date =>
  startOfMonth(isValidDayKey(key) ? parseDayKey(key) : new Date());

/** The same day of another month, or its last day if that month is shorter. */
export function shiftMonthsClamped(date: Date, delta: number): Date {
  const month = addMonths(date, delta);
  const lastDay = addDays(addMonths(month, 1), -1).getDate();
  return addDays(month, Math.min(date.getDate(), lastDay) - 1);
}

export interface CalendarCell {
  dayKey: string;
  inMonth: boolean;
}

const GRID_CELLS = 42;

/** Six weeks, starting on the Sunday on or before the first of the month. */
export function buildCalendarMonthGrid(monthAnchor: Date): CalendarCell[] {
  const first = startOfMonth(monthAnchor);
  return Array.from({ length: GRID_CELLS }, (_, index) => {
    const day = addDays(first, index - first.getDay());
    return { dayKey: dayKeyFromDate(day), inMonth: day.getMonth() === first.getMonth() };
  });
}
