import type { Task } from "@shared/productivity/tasks";
import { addDays, daysBetween } from "../../kit/dates/days";
import { formatMonthDay, formatShortMonth, formatShortWeekday, formatWeekdayMonthDay } from "../../kit/dates/format";
import type { InsightsPeriod, PeriodRange } from "./periods";

export interface CompletionBar {
  /** Shown below the bar. May be empty. */
  label: string;
  /** The full name of the day or week. */
  name: string;
  title: string;
  value: number;
  /** True for the bar that includes today. */
  current: boolean;
}

type Wording = (firstDay: Date) => string;

const BARS: Record<InsightsPeriod, { days: number; labelOf: Wording; nameOf: Wording }> = {
  week: { days: 1, labelOf: formatShortWeekday, nameOf: formatWeekdayMonthDay },
  month: {
    days: 1,
    labelOf: (day) => (day.getDate() % 7 === 1 ? String(day.getDate()) : ""),
    nameOf: formatWeekdayMonthDay,
  },
  quarter: {
    days: 7,
    labelOf: (day) => (day.getDate() <= 7 ? formatShortMonth(day) : ""),
    nameOf: (day) => `Week of ${formatMonthDay(day)}`,
  },
};

/** Includes the period's future days. */
export function completionBars(
  period: InsightsPeriod,
  { start, end }: PeriodRange,
  completed: readonly Task[],
  now: Date,
): CompletionBar[] {
  const { days, labelOf, nameOf } = BARS[period];
  const indexOf = (moment: Date) => Math.floor(daysBetween(start, moment) / days);
  const indexes = completed.flatMap(({ completedAt }) => (completedAt ? indexOf(new Date(completedAt)) : []));
  return Array.from({ length: Math.ceil(daysBetween(start, end) / days) }, (_, index) => {
    const day = addDays(start, index * days);
    const name = nameOf(day);
    const value = indexes.filter((other) => other === index).length;
    return { label: labelOf(day), name, title: `${name}: ${value}`, value, current: index === indexOf(now) };
  });
}

export function completionBarsSummary(period: InsightsPeriod, bars: readonly CompletionBar[]): string {
  if (period === "week") {
    return bars.map(({ label, value }) => `${label} ${value}`).join(", ");
  }
  const total = bars.reduce((sum, { value }) => sum + value, 0);
  const [busiest] = bars.toSorted((a, b) => b.value - a.value);
  return busiest && total > 0 ? `${total} total, busiest ${busiest.name} with ${busiest.value}` : "0 total";
}
