import { t } from "../../../base/i18n";
import { useStillShown } from "../../../kit/dialog/use-still-shown";
import { useToast } from "../../../kit/toasts/toast-provider";
import { useHabits } from "../../../personal/habits/provider";
import { buildTodayHabitRows } from "../../../personal/habits/today-rows";
import { findRoutineCompletion, isRoutineFullyDone } from "../../../personal/routines/progress";
import { useRoutines } from "../../../personal/routines/provider";

/** A habit or routine, shown as a row with a checkbox. */
export interface TodayCheckItem {
  id: string;
  title: string;
  done: boolean;
  busy: boolean;
  meta: string | null;
  onToggle: () => unknown;
}

/** Today doesn't show the errors of these stores. Once Today is left, the stores show them as toasts. */
function useTickReport() {
  const { toast } = useToast();
  const isStillShown = useStillShown();
  return async (tick: Promise<boolean>, failureMessage: string) => {
    if (!(await tick) && isStillShown()) {
      toast.error(failureMessage);
    }
  };
}

export function useHabitItems(todayKey: string): TodayCheckItem[] {
  const { habits, summary, toggleCheckIn, togglingHabitIds } = useHabits();
  const report = useTickReport();
  return buildTodayHabitRows(habits, summary, todayKey).map(({ habit: { id, title }, done, meta }) => ({
    id,
    title,
    done,
    meta,
    busy: togglingHabitIds.has(id),
    onToggle: () => report(toggleCheckIn(id), t("Could not save check-in")),
  }));
}

export function useRoutineItems(): TodayCheckItem[] {
  const { dueToday, completions, completeRoutine, uncompleteRoutine, togglingRoutineIds } = useRoutines();
  const report = useTickReport();
  return dueToday.map((routine) => {
    const { id, title, steps } = routine;
    const completion = findRoutineCompletion(completions, id);
    const done = steps.length > 0 ? isRoutineFullyDone(routine, completion) : completion !== undefined;
    return {
      id,
      title,
      done,
      meta: steps.length > 0 ? `${steps.length} steps` : null,
      busy: togglingRoutineIds.has(id),
      onToggle: () =>
        report(done ? uncompleteRoutine(id) : completeRoutine(id), t("Could not update routine progress")),
    };
  });
}

export const doneOf = (items: readonly { done: boolean }[]) => ({
  done: items.filter(({ done }) => done).length,
  total: items.length,
});
