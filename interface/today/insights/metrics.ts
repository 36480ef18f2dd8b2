import type { Task } from "@shared/productivity/tasks";
import { t } from "../../base/i18n";
import { addDays, dayKeyFromDate, daysBetween } from "../../kit/dates/days";
import type { MetricCardProps } from "../../kit/states/metric-card";
import { NO_TASK_CATEGORY_LABEL } from "../../tasks/model/categories";
import { countDelta, formatOverdueLabel } from "../home/day/labels";
import { onTimePercent } from "../home/day/selection";
import type { InsightsPeriod } from "./periods";

interface OverdueSummary {
  count: number;
  text: string;
}

export function overdueSummary(overdue: readonly Task[], now: Date): OverdueSummary {
  const [oldest] = overdue.flatMap(({ dueDate }) => dueDate ?? []).sort((a, b) => Date.parse(a) - Date.parse(b));
  return {
    count: overdue.length,
    text: oldest ? `Oldest is from ${formatOverdueLabel(oldest, now, "long")}` : "Nothing overdue",
  };
}

/** Expects every habit on every day from `start` until today, regardless of its schedule. */
export function habitsKept(
  habitIds: readonly string[],
  isChecked: (habitId: string, dayKey: string) => boolean,
  start: Date,
  now: Date,
) {
  const days = Array.from({ length: daysBetween(start, now) + 1 }, (_, index) => dayKeyFromDate(addDays(start, index)));
  return {
    kept: habitIds.flatMap((id) => days.filter((day) => isChecked(id, day))).length,
    possible: habitIds.length * days.length,
  };
}

function pointsDelta(current: number, previous: number | null, period: InsightsPeriod): string | null {
  if (previous === null) {
    return null;
  }
  return current === previous
    ? `Same as last ${period}`
    : `${current > previous ? "Up" : "Down"} ${Math.abs(current - previous)} points from last ${period}`;
}

interface MetricsInput {
  period: InsightsPeriod;
  completed: readonly Task[];
  previous: readonly Task[];
  overdue: OverdueSummary;
  habits: { kept: number; possible: number; bestStreak: number } | null;
}

export function buildInsightsMetrics({
  period,
  completed,
  previous,
  overdue,
  habits,
}: MetricsInput): MetricCardProps[] {
  const onTime = onTimePercent(completed);
  const metrics: (MetricCardProps | false)[] = [
    {
      label: t("Completed", { context: "tasks" }),
      value: completed.length,
      delta: countDelta(completed.length, previous.length, `last ${period}`),
      deltaUp: completed.length > previous.length,
    },
    onTime !== null && {
      label: t("On time"),
      value: `${onTime}%`,
      delta: pointsDelta(onTime, onTimePercent(previous), period),
    },
    { label: t("Overdue"), value: overdue.count, delta: overdue.text, tone: overdue.count > 0 ? "danger" : "neutral" },
    habits !== null &&
      habits.possible > 0 && {
        label: t("Habits kept"),
        value: `${habits.kept} / ${habits.possible}`,
        delta: streakLine(habits.bestStreak),
      },
  ];
  return metrics.filter((metric) => metric !== false);
}

const streakLine = (days: number) => (days > 0 ? `Best streak: ${days} ${days === 1 ? "day" : "days"}` : null);

export interface Category {
  id: string;
  name: string;
  color: string | null;
}

const insightsCategory = (category: Category): Category =>
  category.id ? category : { id: "none", name: t(NO_TASK_CATEGORY_LABEL), color: null };

/** Largest number first. Equal ones are in the order in which they first occur. */
export function countByCategory(tasks: readonly Task[], resolve: (task: Task) => Category) {
  const rows = new Map<string, Category & { count: number }>();
  for (const task of tasks) {
    const { id, name, color } = insightsCategory(resolve(task));
    const row = rows.get(id) ?? { id, name, color, count: 0 };
    row.count += 1;
    rows.set(id, row);
  }
  return [...rows.values()].sort((a, b) => b.count - a.count);
}
