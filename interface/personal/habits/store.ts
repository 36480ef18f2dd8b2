import type { Habit, HabitCheckIn, HabitSummary } from "@shared/productivity/habits";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import { onHabitsDataChanged } from "../../data/data-events";
import { createResource } from "../../data/resource";
import { reuseUnchanged } from "../../data/reuse-unchanged";
import { daysBetween, parseDayKey } from "../../kit/dates/days";
import { getItemId, throwUnlessGone } from "../library/items";
import { LIBRARY_KEYS, type LibraryKind } from "../library/writes";
import { type CreateHabitPayload, habitRequests, type UpdateHabitPayload } from "./requests";
import {
  createOptimisticCheckIn,
  findHabitCheckIn,
  HABIT_LIBRARY_SUMMARY_DAYS,
  habitSummaryRange,
  patchSummaryCheckIn,
} from "./summary";

export interface HabitsData {
  /** Except archived ones. */
  habits: readonly Habit[];
  /** Null until it has loaded. May contain more days than needed. */
  summary: HabitSummary | null;
}

/** `dayCount` isn't part of the key: all components share one entry per scope. */
type HabitsKey = ProductivityScope & { dayCount?: number };

export const habitsResource = createResource<HabitsKey, HabitsData>({
  ...LIBRARY_KEYS,
  initial: { habits: [], summary: null },
  changedBy: onHabitsDataChanged,
  async read(key, held) {
    // Never load fewer days than before, because another component may show them.
    const heldDays = held?.summary ? daysBetween(parseDayKey(held.summary.from), parseDayKey(held.summary.to)) + 1 : 0;
    const range = habitSummaryRange(new Date(), Math.max(key.dayCount ?? HABIT_LIBRARY_SUMMARY_DAYS, heldDays));
    const requests = habitRequests(key);
    const [list, summary] = await Promise.all([requests.list(), requests.summary(range.from, range.to)]);
    const listed = list.habits.filter(({ archived }) => !archived);
    const habits = reuseUnchanged(listed, held?.habits, getItemId);
    const items = reuseUnchanged(itemsFor(habits, summary), held?.summary?.habits, ({ habit }) => habit.id);
    return { habits, summary: { ...range, habits: [...items] } };
  },
});

/** Combines each habit with its summary. */
function itemsFor(habits: readonly Habit[], summary: HabitSummary) {
  const byId = new Map(summary.habits.map((item) => [item.habit.id, item]));
  return habits.map((habit) => {
    const item = byId.get(habit.id) ?? { habit, checkIns: [], currentStreak: 0, bestStreak: 0 };
    return item.habit === habit ? item : { ...item, habit };
  });
}

export const HABITS: LibraryKind<HabitsData, Habit, CreateHabitPayload, UpdateHabitPayload> = {
  resource: habitsResource,
  requests: habitRequests,
  itemsOf: ({ habits }) => habits,
  withItems: ({ summary }, habits) => ({
    habits,
    summary: summary && { ...summary, habits: itemsFor(habits, summary) },
  }),
  isArchived: ({ archived }) => archived,
};

function writeCheckIn(
  scope: ProductivityScope,
  { habitId, date }: Pick<HabitCheckIn, "habitId" | "date">,
  shown: HabitCheckIn | null,
  send: (stored: HabitCheckIn | undefined) => Promise<HabitCheckIn | null>,
) {
  const patched = ({ habits, summary }: HabitsData, checkIn: HabitCheckIn | null) => ({
    habits,
    summary: summary && patchSummaryCheckIn(summary, habitId, date, checkIn),
  });
  return habitsResource.write({
    turn: habitId,
    only: scope,
    show: (data) => patched(data, shown),
    async send() {
      const { summary } = habitsResource.peek(scope) ?? (await habitsResource.load(scope));
      const checkIn = await send(findHabitCheckIn(summary, habitId, date));
      // Reload, because only the service can calculate the streak.
      habitsResource.outdate(scope);
      return checkIn;
    },
    commit: patched,
  });
}

export function addCheckIn(scope: ProductivityScope, habitId: string, date: string, count: number) {
  const requests = habitRequests(scope);
  /** After an error, check whether the check-in was stored anyway, by this request or by a teammate. */
  async function recoverLandedCheckIn(failure: unknown) {
    const landed = findHabitCheckIn(await requests.summary(date, date), habitId, date);
    if (!landed) {
      throw failure;
    }
    return landed;
  }
  return writeCheckIn(
    scope,
    { habitId, date },
    createOptimisticCheckIn(habitId, date, count),
    async (stored) => stored ?? requests.addCheckIn(habitId, { date, count }).catch(recoverLandedCheckIn),
  );
}

export const removeCheckIn = (scope: ProductivityScope, habitId: string, date: string) =>
  writeCheckIn(scope, { habitId, date }, null, async (stored) => {
    if (stored) {
      await habitRequests(scope).removeCheckIn(habitId, stored.id).catch(throwUnlessGone);
    }
    return null;
  });
