import { clamp } from "@shared/common/clamp";
import { addDays, dayKeyFromDate, daysBetween } from "../../kit/dates/days";

/** Shares of a chart's width. */
export interface BarPosition {
  left: string;
  width: string;
}

export interface DayCell {
  date: Date;
  key: string;
  isToday: boolean;
  isWeekendDay: boolean;
}

export const shareOfDays = (days: number, totalDays: number): string => `${(days / totalDays) * 100}%`;

/** The column of an instant in a chart that begins on that day; negative before it. */
export const diffDays = (rangeStart: Date, iso: string): number => daysBetween(rangeStart, new Date(iso));

/** The first and the last column of what runs from `from` to `to`. What starts after its end lasts that one day. */
export function daySpan(rangeStart: Date, from: string, to: string): { startIndex: number; endIndex: number } {
  const endIndex = diffDays(rangeStart, to);
  return { startIndex: from === to ? endIndex : Math.min(diffDays(rangeStart, from), endIndex), endIndex };
}

/** Cut to the chart, and never narrower than a day. */
export function computeBarPosition(startIndex: number, endIndex: number, totalDays: number): BarPosition {
  const start = clamp(startIndex, 0, totalDays - 1);
  const end = clamp(endIndex, start, totalDays - 1);
  return { left: shareOfDays(start, totalDays), width: shareOfDays(end - start + 1, totalDays) };
}

export const isWeekend = (date: Date): boolean => date.getDay() === 0 || date.getDay() === 6;

export const buildDayCells = (rangeStart: Date, totalDays: number, todayKey: string): DayCell[] =>
  Array.from({ length: totalDays }, (_, index) => {
    const date = addDays(rangeStart, index);
    const key = dayKeyFromDate(date);
    return { date, key, isToday: key === todayKey, isWeekendDay: isWeekend(date) };
  });

export const buildWeekendBands = (days: readonly DayCell[]): (BarPosition & { key: string })[] =>
  days.flatMap(({ key, isWeekendDay }, index) =>
    isWeekendDay ? [{ key, ...computeBarPosition(index, index, days.length) }] : [],
  );

/** The middle of today's column; null where today isn't shown. */
export function resolveTodayMarkerLeft(days: readonly DayCell[]): string | null {
  const index = days.findIndex((day) => day.isToday);
  return index === -1 ? null : shareOfDays(index + 0.5, days.length);
}
