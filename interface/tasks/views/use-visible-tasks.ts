import type { Task } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { filterVisibleTasks } from "../model/filtering";
import { useTasks } from "../store/context";

/** The store's tasks that pass its filters. `withCompleted` goes before the user's own choice. */
export function useVisibleTasks(withCompleted?: boolean): readonly Task[] {
  const store = useTasks();
  const { tasks, filterSearch, filterCat, filterPriority, filterTags, filterProjectId, filterAssigneeId } = store;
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
