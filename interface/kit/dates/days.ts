import { DAY_MS } from "@shared/common/durations";
import { dayKey } from "@shared/common/fields";

export const twoDigits = (value: number): string => String(value).padStart(2, "0");

/** A local calendar day, written "2026-03-05". Two of them compare as text as their days do. */
export const dayKeyFromDate = (date: Date): string =>
  [String(date.getFullYear()).padStart(4, "0"), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join("-");

/** The shape alone; the day may not exist. */
export const isValidDayKey = (text: string): boolean => dayKey.safeParse(text).success;

/** That day at noon, which every day has. Not checked: the 30th of February reads as the 2nd of March. */
export const parseDayKey = (key: string): Date => new Date(`${key}T12:00:00`);

/** That day at noon, or null where there is no such day. */
export function parseDateKey(text: string): Date | null {
  const date = parseDayKey(text);
  return isValidDayKey(text) && dayKeyFromDate(date) === text ? date : null;
}

/** The same time of day, however long the days between were. */
export function addDays(date: Date, days: number): Date {
  const moved = new Date(date);
  moved.setDate(date.getDate() + days);
  return moved;
}

/** Counts local days, so that two of them differ by a whole number, whatever the clocks did between them. */
const dayNumber = (date: Date): number => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS;

/** Negative where `to` is the earlier day. */
export const daysBetween = (from: Date, to: Date): number => dayNumber(to) - dayNumber(from);

/** The midnight at which the date's day begins. */
export const startOfLocalDay = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), date.getDate());

/** The midnight at which the Monday of the date's week begins. */
export const weekStart = (date: Date): Date => startOfLocalDay(addDays(date, -((date.getDay() + 6) % 7)));

/** That day at midnight. Not checked. */
export const dayFromKey = (key: string): Date => startOfLocalDay(parseDayKey(key));

/** The due date of what moves to another day: it keeps its time, and what had no date is due by the day's end. */
export function dueOnDay(iso: string | null | undefined, day: Date): string {
  const before = iso ? new Date(iso) : null;
  const due = new Date(day);
  due.setHours(before?.getHours() ?? 23, before?.getMinutes() ?? 59, 0, 0);
  return due.toISOString();
}

export const isSameDay = (a: Date, b: Date): boolean => dayKeyFromDate(a) === dayKeyFromDate(b);

/** Months are known by the midnight at which they begin. */
export const addMonths = (date: Date, delta: number): Date => new Date(date.getFullYear(), date.getMonth() + delta, 1);
export const startOfMonth = (date: Date): Date => addMonths(date, 0);

export const monthAnchorFromDayKey = (key: string): Date =>
  startOfMonth(isValidDayKey(key) ? parseDayKey(key) : new Date());

/** The same day of another month, or its last where it is shorter. */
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

/** Six weeks from the Sunday on or before the first of the month. */
export function buildCalendarMonthGrid(monthAnchor: Date): CalendarCell[] {
  const first = startOfMonth(monthAnchor);
  return Array.from({ length: GRID_CELLS }, (_, index) => {
    const day = addDays(first, index - first.getDay());
    return { dayKey: dayKeyFromDate(day), inMonth: day.getMonth() === first.getMonth() };
  });
}
