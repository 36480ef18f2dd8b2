import type { CompletionBucket } from "@shared/productivity/analytics";
import { addDays, dayKeyFromDate, daysBetween, parseDayKey } from "../../../kit/dates/days";
import { formatMonthDay } from "../../../kit/dates/format";

/** Returns exactly one bucket for every day of the range. */
export function fillCompletionBuckets(from: string, to: string, buckets: readonly CompletionBucket[]) {
  const counts = new Map(buckets.map(({ date, count }) => [date, count]));
  const first = parseDayKey(from);
  return Array.from({ length: daysBetween(first, parseDayKey(to)) + 1 }, (_, index): CompletionBucket => {
    const date = dayKeyFromDate(addDays(first, index));
    return { date, count: counts.get(date) ?? 0 };
  });
}

export function cumulativeCompletionBuckets(buckets: readonly CompletionBucket[]): CompletionBucket[] {
  let total = 0;
  return buckets.map(({ date, count }) => {
    total += count;
    return { date, count: total };
  });
}

export const formatCompletionBucketLabel = (dateKey: string): string => formatMonthDay(parseDayKey(dateKey));

export const formatTaskCount = (count: number): string => `${count} ${count === 1 ? "task" : "tasks"}`;
