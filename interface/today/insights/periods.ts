import { addDays, addMonths, dayKeyFromDate, weekStart } from "../../kit/dates/days";

export type InsightsPeriod = "week" | "month" | "quarter";

/** Local midnights. `end` isn't included. The previous period ends at `start`. */
export interface PeriodRange {
  start: Date;
  end: Date;
  prevStart: Date;
}

export function periodRange(period: InsightsPeriod, now: Date): PeriodRange {
  if (period === "week") {
    return { start: weekStart(now), end: weekStart(addDays(now, 7)), prevStart: weekStart(addDays(now, -7)) };
  }
  const months = period === "month" ? 1 : 3;
  const start = addMonths(now, -(now.getMonth() % months));
  return { start, end: addMonths(start, months), prevStart: addMonths(start, -months) };
}

/** Day keys. Both days are included. */
export interface CompletionRange {
  from: string;
  to: string;
}

/** The part of the period up to today. */
export const resolveCompletionPeriodRange = (period: InsightsPeriod, today: Date): CompletionRange => ({
  from: dayKeyFromDate(periodRange(period, today).start),
  to: dayKeyFromDate(today),
});
