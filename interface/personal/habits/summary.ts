import type { HabitCheckIn, HabitSummary, HabitSummaryItem } from "@shared/productivity/habits";
import { addDays, dayKeyFromDate } from "../../kit/dates/days";

export const HABIT_LIBRARY_SUMMARY_DAYS = 14;

export type DayRange = Pick<HabitSummary, "from" | "to">;

export const habitSummaryRange = (today: Date, dayCount = HABIT_LIBRARY_SUMMARY_DAYS): DayRange => ({
  from: dayKeyFromDate(addDays(today, 1 - dayCount)),
  to: dayKeyFromDate(today),
});

export const coversRange = (known: DayRange | null, { from, to }: DayRange): boolean =>
  known !== null && known.from <= from && to <= known.to;

export const findHabitSummaryItem = (summary: HabitSummary | null, habitId: string): HabitSummaryItem | undefined =>
  summary?.habits.find(({ habit }) => habit.id === habitId);

export const getHabitCheckIns = (summary: HabitSummary | null, habitId: string): readonly HabitCheckIn[] =>
  findHabitSummaryItem(summary, habitId)?.checkIns ?? [];

export const findHabitCheckIn = (summary: HabitSummary | null, habitId: string, date: string) =>
  getHabitCheckIns(summary, habitId).find((checkIn) => checkIn.date === date);

export const isHabitCheckedInOnDate = (summary: HabitSummary | null, habitId: string, date: string): boolean =>
  findHabitCheckIn(summary, habitId, date) !== undefined;

export const getHabitCurrentStreak = (summary: HabitSummary | null, habitId: string): number =>
  findHabitSummaryItem(summary, habitId)?.currentStreak ?? 0;

export const getHabitDailyTarget = (summary: HabitSummary | null, habitId: string): number =>
  findHabitSummaryItem(summary, habitId)?.habit.targetCount ?? 1;

export const createOptimisticCheckIn = (habitId: string, date: string, count = 1): HabitCheckIn => ({
  id: `pending-${habitId}-${date}`,
  habitId,
  date,
  count,
  note: null,
  createdAt: new Date().toISOString(),
});

/**
 * Sets or removes the check-in of a habit on one day. The streak is an estimate until the summary is reloaded. Applying
 * the same change twice gives the same result.
 */
export function patchSummaryCheckIn(
  summary: HabitSummary,
  habitId: string,
  date: string,
  checkIn: HabitCheckIn | null,
): HabitSummary {
  const patch = (item: HabitSummaryItem): HabitSummaryItem => {
    const others = item.checkIns.filter((other) => other.date !== date);
    const wasDone = others.length < item.checkIns.length;
    return {
      ...item,
      checkIns: checkIn ? [...others, checkIn] : others,
      currentStreak: Math.max(0, item.currentStreak + Number(checkIn !== null) - Number(wasDone)),
    };
  };
  return { ...summary, habits: summary.habits.map((item) => (item.habit.id === habitId ? patch(item) : item)) };
}
