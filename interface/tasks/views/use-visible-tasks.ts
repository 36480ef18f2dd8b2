import type { Task } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { filterVisibleTasks } from "../model/filtering";
import { useTasks } from "../store/context";

interface VisibleTasksOptions {
  /** Filters these tasks instead of the store's list. */
  among?: readonly Task[];
  /** Overrides the user's setting. */
  withCompleted?: boolean;
}

/** The tasks that match the store's filters. */
export function useVisibleTasks({ among, withCompleted }: VisibleTasksOptions = {}): readonly Task[] {
  const store = useTasks();
  const all = among ?? store.tasks;
  const { filterTaskIds } = store;
  const tasks = useMemo(
    () => (filterTaskIds ? all.filter(({ id }) => filterTaskIds.has(id)) : all),
    [all, filterTaskIds],
  );
  const { filterSearch, filterCat, filterPriority, filterTags, filterProjectId, filterAssigneeId } = store;
  const completed = withCompleted ?? store.includeCompleted;
  return useMemo(
    () =>
      filterVisibleTasks(
        tasks,
        filterSearch,
        filterCat,
        filterPriority,
        filterTags,
        filterProjectId,
        completed,
        filterAssigneeId,
      ),
    [tasks, filterSearch, filterCat, filterPriority, filterTags, filterProjectId, completed, filterAssigneeId],
  );
}
