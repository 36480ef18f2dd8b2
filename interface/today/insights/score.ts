import { computeInsightsTaskStats, startOfWeek } from "@shared/productivity/insights";
import { computeProductivityScore, type ProductivityScoreInput } from "@shared/productivity/productivity-score";
import type { Task } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { t } from "../../base/i18n";
import { addDays } from "../../kit/dates/days";
import { useGoals } from "../../personal/goals/provider";
import { useHabits } from "../../personal/habits/provider";
import { getHabitCurrentStreak, isHabitCheckedInOnDate } from "../../personal/habits/summary";
import { findRoutineCompletion } from "../../personal/routines/progress";
import { useRoutines } from "../../personal/routines/provider";
import { useDay } from "../home/day/providers";
import { completedBetween, isDone } from "../home/day/selection";

/** Here, weeks begin on Sunday, and a completed task counts for the week of its last change. */
export function useProductivityScore() {
  const { tasks, todayKey, now, isWhole } = useDay();
  const { habits, summary, isLoading: habitsLoading } = useHabits();
  const { goals, isLoading: goalsLoading } = useGoals();
  const { dueToday: routines, completions, isLoading: routinesLoading } = useRoutines();

  const { taskStats, lastWeek } = useMemo(
    () => ({ taskStats: computeInsightsTaskStats(tasks), lastWeek: resolvePreviousWeekCompleted(tasks, now) }),
    [tasks, now],
  );
  const scores = useMemo(() => {
    const active = habits.filter(({ archived }) => !archived);
    const input: ProductivityScoreInput = {
      taskStats,
      habitsToday: {
        checked: active.filter(({ id }) => isHabitCheckedInOnDate(summary, id, todayKey)).length,
        total: active.length,
      },
      habitStreaks: active.map(({ id }) => getHabitCurrentStreak(summary, id)),
      goals: goals.filter(({ status }) => status === "active"),
      routinesToday: {
        done: routines.filter(({ id }) => findRoutineCompletion(completions, id)).length,
        scheduled: routines.length,
      },
    };
    const before = { ...input, taskStats: { ...taskStats, completedThisWeek: lastWeek } };
    return { score: computeProductivityScore(input).score, previousScore: computeProductivityScore(before).score };
  }, [taskStats, lastWeek, habits, summary, todayKey, goals, routines, completions]);

  return { ...scores, taskStats, isLoading: !isWhole || habitsLoading || goalsLoading || routinesLoading };
}

const resolvePreviousWeekCompleted = (tasks: readonly Task[], now: Date) =>
  completedBetween(tasks, startOfWeek(addDays(now, -7)), startOfWeek(now), (task) =>
    isDone(task) ? task.updatedAt : null,
  ).length;

export const formatProductivityScoreDelta = (current: number, previous: number): string =>
  current === previous ? t("Same as last week") : `${current > previous ? "+" : ""}${current - previous} vs last week`;
