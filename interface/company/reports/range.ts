import { DAY_MS } from "@shared/common/durations";
import { addDays, addMonths, parseDateKey, startOfLocalDay } from "../../kit/dates/days";
import { MONTH_SHORT, shortDay, shortMonthDay, shortMonthDayYear } from "../../kit/dates/names";

/** `from` and `to` are local midnights. `to` isn't included. */
export interface ReportRange {
  from: Date;
  to: Date;
}

type ReportBucketUnit = "day" | "week" | "month";

const MOST_DAYS_BY_DAY = 31;
const MOST_DAYS_BY_WEEK = 190;
const MOST_BUCKETS = 60;

export function parseReportDayKey(key: string): Date | null {
  const noon = parseDateKey(key);
  return noon && startOfLocalDay(noon);
}

/** Includes both days, in whatever order they were chosen. */
export function customRange(input: { from: string; to: string }): ReportRange | null {
  const one = parseReportDayKey(input.from);
  const other = parseReportDayKey(input.to);
  if (!one || !other) {
    return null;
  }
  const [from, last] = one <= other ? [one, other] : [other, one];
  return { from, to: nextBucketStart(last, "day") };
}

export function isInReportRange(iso: string | null | undefined, { from, to }: ReportRange): boolean {
  const instant = Date.parse(iso ?? "");
  return from.getTime() <= instant && instant < to.getTime();
}

/** Rounded, because days with a clock change are an hour longer or shorter. */
export const reportRangeDays = ({ from, to }: ReportRange): number =>
  Math.max(1, Math.round((to.getTime() - from.getTime()) / DAY_MS));

export function reportBucketUnit(range: ReportRange): ReportBucketUnit {
  const days = reportRangeDays(range);
  return days <= MOST_DAYS_BY_DAY ? "day" : days <= MOST_DAYS_BY_WEEK ? "week" : "month";
}

export const nextBucketStart = (start: Date, unit: ReportBucketUnit): Date =>
  unit === "month" ? addMonths(start, 1) : startOfLocalDay(addDays(start, unit === "week" ? 7 : 1));

export const formatReportDay = shortDay;

export const bucketLabel = (start: Date, unit: ReportBucketUnit, now: Date): string =>
  unit === "month" ? `${MONTH_SHORT[start.getMonth()]} ${start.getFullYear()}` : formatReportDay(start, now);

export const lastDayOf = ({ to }: ReportRange): Date => startOfLocalDay(addDays(to, -1));

/** Shows the years if one of them isn't the current one. */
export function formatReportRangeLabel(range: ReportRange, now: Date): string {
  const ends = [range.from, lastDayOf(range)];
  const isThisYear = ends.every((day) => day.getFullYear() === now.getFullYear());
  return ends.map(isThisYear ? shortMonthDay : shortMonthDayYear).join(" – ");
}

/** At most the latest 60, which only a range in months can exceed. Weeks are counted from the range's first day. */
export function buildReportBuckets(range: ReportRange, now: Date): { start: Date; end: Date; label: string }[] {
  const unit = reportBucketUnit(range);
  const earliest = addMonths(lastDayOf(range), 1 - MOST_BUCKETS);
  const buckets = [];
  let start = new Date(Math.max(range.from.getTime(), earliest.getTime()));
  while (start < range.to) {
    const end = new Date(Math.min(nextBucketStart(start, unit).getTime(), range.to.getTime()));
    buckets.push({ start, end, label: bucketLabel(start, unit, now) });
    start = end;
  }
  return buckets;
}
