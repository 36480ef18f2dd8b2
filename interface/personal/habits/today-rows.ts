import type { Habit, HabitSummary } from "@shared/productivity/habits";
import { isHabitScheduledOnDate } from "./history";
import { getHabitCheckIns, getHabitCurrentStreak } from "./summary";

export interface TodayHabitRow {
  habit: Habit;
  done: boolean;
  meta: string | null;
}

export const habitsScheduledOn = (habits: readonly Habit[], dayKey: string): Habit[] =>
  habits.filter((habit) => !habit.archived && isHabitScheduledOnDate(habit, dayKey));

export const habitCountOn = (summary: HabitSummary | null, habitId: string, dayKey: string): number =>
  getHabitCheckIns(summary, habitId).reduce((sum, { date, count }) => (date === dayKey ? sum + count : sum), 0);

function todayHabitMeta({ targetCount }: Habit, count: number, streak: number): string | null {
  if (targetCount > 1) {
    return `${Math.min(count, targetCount)} of ${targetCount}`;
  }
  return streak > 0 ? `${streak}-day streak` : null;
}

export const buildTodayHabitRows = (
  habits: readonly Habit[],
  summary: HabitSummary | null,
  dayKey: string,
): TodayHabitRow[] =>
  habitsScheduledOn(habits, dayKey).map((habit) => {
    const count = habitCountOn(summary, habit.id, dayKey);
    return { habit, done: count > 0, meta: todayHabitMeta(habit, count, getHabitCurrentStreak(summary, habit.id)) };
  });
