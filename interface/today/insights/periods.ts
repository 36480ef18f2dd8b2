import { addDays, addMonths, dayKeyFromDate, weekStart } from "../../kit/dates/days";

export type InsightsPeriod = "week" | "month" | "quarter";

/** Local midnights. The period holds `start` but not `end`; the one before it ends at `start`. */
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

/** Day keys, both included. */
export interface CompletionRange {
  from: string;
  to: string;
}

/** The period as far as it has come. */
export const resolveCompletionPeriodRange = (period: InsightsPeriod, today: Date): CompletionRange => ({
  from: dayKeyFromDate(periodRange(period, today).start),
  to: dayKeyFromDate(today),
});
