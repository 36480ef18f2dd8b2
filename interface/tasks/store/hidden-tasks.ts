import type { Task } from "@shared/productivity/tasks";
import { createDeferredDeletes, useHiddenIds } from "../../data/deferred-deletes";
import { resolveTaskId } from "./task-ids";

/** Shared by all stores, so that a deleted task disappears from every list at once. */
const taskDeletes = createDeferredDeletes();

export const { defer: deferTaskDelete, dropAll: dropDeferredTaskDeletes, getHiddenIds: getHiddenTaskIds } = taskDeletes;
export const useHiddenTaskIds = () => useHiddenIds(taskDeletes);

export function withoutHiddenTasks(tasks: readonly Task[], hidden: ReadonlySet<string>): readonly Task[] {
  if (hidden.size === 0) {
    return tasks;
  }
  const ids = new Set([...hidden].map(resolveTaskId));
  const shown = tasks.filter(({ id }) => !ids.has(id));
  return shown.length === tasks.length ? tasks : shown;
}
