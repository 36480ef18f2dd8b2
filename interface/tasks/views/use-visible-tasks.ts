import type { Task } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { filterVisibleTasks } from "../model/filtering";
import { useTasks } from "../store/context";

interface VisibleTasksOptions {
  /** In place of the store's own list. */
  among?: readonly Task[];
  /** Goes before the user's own choice. */
  withCompleted?: boolean;
}

/** The tasks that pass the store's filters. */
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
