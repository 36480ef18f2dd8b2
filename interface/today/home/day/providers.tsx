import { type ReactNode, useMemo } from "react";
import { type Provider, provided, withProviders } from "../../../base/provided";
import { useIsShown } from "../../../kit";
import { useTodayKey } from "../../../kit/dates/use-today-key";
import { GoalsProvider } from "../../../personal/goals/provider";
import { HabitsProvider } from "../../../personal/habits/provider";
import { RecurringTasksProvider } from "../../../personal/recurring/provider";
import { RoutinesProvider } from "../../../personal/routines/provider";
import { useUnfilteredTasks } from "../../../tasks/store/use-unfiltered-tasks";
import { isDone, isOpen, splitTodayTasks } from "./selection";

/** The tasks as they stand today, worked out once for a page. */
export const [DayContext, useDay] = provided<ReturnType<typeof useDayValue>>("useDay", "TodayLoopProviders");

const DayProvider: Provider = ({ children }) => <DayContext value={useDayValue()}>{children}</DayContext>;

const WhileShown: Provider = ({ children }) => useIsShown() && children;

const PROVIDERS: readonly Provider[] = [
  HabitsProvider,
  GoalsProvider,
  RoutinesProvider,
  RecurringTasksProvider,
  WhileShown,
  DayProvider,
];

/**
 * What the pages about the day read. In a kept page that is hidden the stores stay and the children go, so that no
 * change of a task costs anything here: state that must last lies above it.
 */
export const TodayLoopProviders = ({ children }: { children: ReactNode }) => withProviders(PROVIDERS, children);

function useDayValue() {
  const { tasks, isLoading, isPartial, loadError } = useUnfilteredTasks();
  const todayKey = useTodayKey();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new day is a new moment
  const now = useMemo(() => new Date(), [todayKey]);
  return useMemo(() => {
    const { overdue, dueToday } = splitTodayTasks(tasks, now);
    return {
      todayKey,
      /** A moment of today. It keeps its identity all day, so its time of day means nothing. */
      now,
      tasks,
      overdue,
      dueToday,
      openToday: dueToday.filter(isOpen),
      doneToday: dueToday.filter(isDone),
      /** There is no task to show yet. */
      isLoading,
      /** The first tasks of a long list show sooner. Counts, figures and what moves them all wait for this. */
      isWhole: !isLoading && !isPartial,
      loadError,
    };
  }, [tasks, todayKey, now, isLoading, isPartial, loadError]);
}
