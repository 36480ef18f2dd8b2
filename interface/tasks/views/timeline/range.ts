import { clamp } from "@shared/common/clamp";
import { addDays, dayKeyFromDate, parseDayKey, startOfLocalDay } from "../../../kit/dates/days";
import { MONTH_SHORT, shortMonthDay } from "../../../kit/dates/names";
import { buildDayCells, type DayCell } from "../geometry";

export const TIMELINE_ZOOMS = ["week", "month", "quarter"] as const;
export type TimelineZoom = (typeof TIMELINE_ZOOMS)[number];

/** `leadDays` is the number of days before today. `stepDays` is how far "Earlier" and "Later" move. */
const ZOOM_SPECS: Readonly<Record<TimelineZoom, { days: number; leadDays: number; stepDays: number }>> = {
  week: { days: 14, leadDays: 3, stepDays: 7 },
  month: { days: 42, leadDays: 7, stepDays: 28 },
  quarter: { days: 91, leadDays: 14, stepDays: 91 },
};

export interface TimelineRange {
  /** Midnight of the first day. */
  start: Date;
  days: number;
  cells: readonly DayCell[];
  label: string;
}

export function buildTimelineRange(zoom: TimelineZoom, shiftSteps: number, now: Date): TimelineRange {
  const { days, leadDays, stepDays } = ZOOM_SPECS[zoom];
  const start = addDays(startOfLocalDay(now), shiftSteps * stepDays - leadDays);
  return {
    start,
    days,
    cells: buildDayCells(start, days, dayKeyFromDate(now)),
    label: `${shortMonthDay(start)} – ${shortMonthDay(addDays(start, days - 1))}`,
  };
}

const MONDAY = 1;
/** Labels that are closer than this would overlap. */
const LEAST_DAYS_APART = 3;

export function buildScaleMarks(range: TimelineRange, zoom: TimelineZoom): { index: number; label: string }[] {
  const byMonth = zoom === "quarter";
  const marks = range.cells.flatMap(({ date }, index) => {
    const isMark = index === 0 || (byMonth ? date.getDate() === 1 : date.getDay() === MONDAY);
    return isMark ? [{ index, label: byMonth ? (MONTH_SHORT[date.getMonth()] ?? "") : shortMonthDay(date) }] : [];
  });
  return marks[1] && marks[1].index < LEAST_DAYS_APART ? marks.slice(1) : marks;
}

/** Noon of the day at this position, from 0 to 1. Outside the chart, the nearest day. */
export function dayAtRatio(range: TimelineRange, ratio: number): string {
  const index = clamp(Math.floor(ratio * range.days), 0, range.days - 1);
  return parseDayKey(dayKeyFromDate(addDays(range.start, index))).toISOString();
}
