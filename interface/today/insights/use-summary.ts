import { useEffect, useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { daysBetween } from "../../kit/dates/days";
import { useHabits } from "../../personal/habits/provider";
import {
  coversRange,
  getHabitCurrentStreak,
  HABIT_LIBRARY_SUMMARY_DAYS,
  isHabitCheckedInOnDate,
} from "../../personal/habits/summary";
import { resolveTaskCategoryDisplay } from "../../tasks/model/categories";
import { useTasks } from "../../tasks/store/context";
import { useDay } from "../home/day/providers";
import { completedBetween } from "../home/day/selection";
import { completionBars, completionBarsSummary } from "./completion-bars";
import { buildInsightsMetrics, countByCategory, habitsKept, overdueSummary } from "./metrics";
import { type InsightsPeriod, periodRange, resolveCompletionPeriodRange } from "./periods";

export function useInsightsSummary(period: InsightsPeriod) {
  const { tasks, overdue, now } = useDay();
  const { categories } = useTasks();
  const { language } = useTranslation();
  const { habits, awaitsHabits } = useHabitFigures(period, now);
  // biome-ignore lint/correctness/useExhaustiveDependencies: labels and dates change with the language
  const summary = useMemo(() => {
    const range = periodRange(period, now);
    const completed = completedBetween(tasks, range.start, range.end);
    const previous = completedBetween(tasks, range.prevStart, range.start);
    const bars = completionBars(period, range, completed, now);
    return {
      completedCount: completed.length,
      metrics: buildInsightsMetrics({ period, completed, previous, overdue: overdueSummary(overdue, now), habits }),
      bars,
      barsSummary: completionBarsSummary(period, bars),
      categories: countByCategory(completed, (task) => resolveTaskCategoryDisplay(task, categories)),
    };
  }, [period, tasks, overdue, now, categories, habits, language]);
  return { ...summary, awaitsHabits };
}

/** Null until all days of the period are loaded, because missing days would count as missed. */
function useHabitFigures(period: InsightsPeriod, now: Date) {
  const { habits: all, summary, error, setSummaryDayCount } = useHabits();
  const dayCount = Math.max(HABIT_LIBRARY_SUMMARY_DAYS, daysBetween(periodRange(period, now).start, now) + 1);
  useEffect(() => setSummaryDayCount(dayCount), [dayCount, setSummaryDayCount]);

  return useMemo(() => {
    const ids = all.filter(({ archived }) => !archived).map(({ id }) => id);
    if (!coversRange(summary, resolveCompletionPeriodRange(period, now))) {
      return { habits: null, awaitsHabits: ids.length > 0 && !error };
    }
    const isChecked = (id: string, day: string) => isHabitCheckedInOnDate(summary, id, day);
    const bestStreak = Math.max(0, ...ids.map((id) => getHabitCurrentStreak(summary, id)));
    const kept = habitsKept(ids, isChecked, periodRange(period, now).start, now);
    return { habits: { ...kept, bestStreak }, awaitsHabits: false };
  }, [all, summary, error, period, now]);
}
