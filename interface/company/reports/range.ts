import { DAY_MS } from "@shared/common/durations";
import { addDays, addMonths, parseDateKey, startOfLocalDay } from "../../kit/dates/days";
import { MONTHS, shortDay } from "../../kit/dates/names";

/** From one local midnight up to, and without, another. */
interface ReportRange {
  from: Date;
  to: Date;
}

type ReportBucketUnit = "day" | "week" | "month";

const MOST_DAYS_BY_DAY = 31;
const MOST_DAYS_BY_WEEK = 190;

export function parseReportDayKey(key: string): Date | null {
  const noon = parseDateKey(key);
  return noon && startOfLocalDay(noon);
}

/** Both days are inside, in whichever order they were chosen. */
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

/** Rounded, since a day is an hour longer or shorter when the clocks change. */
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
  unit === "month" ? `${MONTHS[start.getMonth()]} ${start.getFullYear()}` : formatReportDay(start, now);
