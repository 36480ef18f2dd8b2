import { msg } from "@shared/i18n/msg";
import { type ReactNode, useEffect, useMemo, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { provided } from "../../base/provided";
import { PERSONAL_SCOPES, type ProductivityScope } from "../../core/teams/productivity-scope";
import { dayKeyFromDate, parseDayKey } from "../../kit/dates/days";
import { useTodayKey } from "../../kit/dates/use-today-key";
import { reload, useLibraryStore } from "../library/use-library-store";
import { addCheckIn, HABITS, habitsResource, removeCheckIn } from "./store";
import {
  coversRange,
  getHabitDailyTarget,
  HABIT_LIBRARY_SUMMARY_DAYS,
  habitSummaryRange,
  isHabitCheckedInOnDate,
} from "./summary";

export const [HabitsContext, useHabits] = provided<ReturnType<typeof useHabitsValue>>("useHabits", "HabitsProvider");

interface HabitsProviderProps {
  /** Must be the same object on every render. */
  scope?: ProductivityScope;
  children: ReactNode;
}

export const HabitsProvider = ({ scope = PERSONAL_SCOPES.personal, children }: HabitsProviderProps) => (
  <HabitsContext value={useHabitsValue(scope)}>{children}</HabitsContext>
);

function useHabitsValue(scope: ProductivityScope) {
  const { data, state, writes, toggling } = useLibraryStore(HABITS, scope, msg("Could not delete habit"));
  const [summaryDayCount, setSummaryDayCount] = useState(HABIT_LIBRARY_SUMMARY_DAYS);

  // Load again after midnight, and if more days are needed.
  const today = useTodayKey();
  const lacksDays = data.summary && !coversRange(data.summary, habitSummaryRange(parseDayKey(today), summaryDayCount));
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again on a new day
  useEffect(() => {
    if (lacksDays) {
      void reload(habitsResource, { ...scope, dayCount: summaryDayCount });
    }
  }, [lacksDays, scope, summaryDayCount, today]);

  const operations = useMemo(
    () => ({
      setSummaryDayCount,
      createHabit: writes.create,
      updateHabit: writes.update,
      changeHabit: writes.change,
      deleteHabit: writes.delete,
      reorderHabits: writes.reorder,
      /** Records the whole daily target, or removes today's check-in. Resolves to whether it was saved. */
      async toggleCheckIn(habitId: string): Promise<boolean> {
        const { summary } = writes.shown();
        const date = dayKeyFromDate(new Date());
        if (!summary) {
          return false;
        }
        if (isHabitCheckedInOnDate(summary, habitId, date)) {
          return writes.tick(habitId, removeCheckIn(scope, habitId, date), (failure) =>
            resolveErrorMessage(failure, "Could not update check-in"),
          );
        }
        const count = getHabitDailyTarget(summary, habitId);
        return writes.tick(habitId, addCheckIn(scope, habitId, date, count), () => t("Could not save check-in"));
      },
    }),
    [scope, writes],
  );
  return useMemo(
    () => ({ ...state, ...operations, ...data, summaryDayCount, togglingHabitIds: toggling }),
    [state, operations, data, summaryDayCount, toggling],
  );
}
