import { clamp } from "@shared/common/clamp";
import { addDays, dayKeyFromDate, daysBetween } from "../../kit/dates/days";

/** In percent of the chart's width. */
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

/** The column of a date in a chart that starts at `rangeStart`. Negative for earlier dates. */
export const diffDays = (rangeStart: Date, iso: string): number => daysBetween(rangeStart, new Date(iso));

/** The first and last column of a period. If it ends before it starts, it counts as one day. */
export function daySpan(rangeStart: Date, from: string, to: string): { startIndex: number; endIndex: number } {
  const endIndex = diffDays(rangeStart, to);
  return { startIndex: from === to ? endIndex : Math.min(diffDays(rangeStart, from), endIndex), endIndex };
}

/** Limits the bar to the chart. It is at least one day wide. */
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

/** The centre of today's column, or null if today isn't visible. */
export function resolveTodayMarkerLeft(days: readonly DayCell[]): string | null {
  const index = days.findIndex((day) => day.isToday);
  return index === -1 ? null : shareOfDays(index + 0.5, days.length);
}
