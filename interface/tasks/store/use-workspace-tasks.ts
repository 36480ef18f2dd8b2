import type { LifeContext } from "@shared/common/life-context";
import type { Task } from "@shared/productivity/tasks";
import { useEffect } from "react";
import { personalTaskListCache, readUsableTasks, registerShownTaskList } from "./list-caches";
import { useShownTasks } from "./use-shown-tasks";
import { useTasksRefresh } from "./use-tasks-refresh";

const NONE: readonly Task[] = [];

/** All personal tasks of a workspace, beside what the nearest store holds. Read only while `enabled`. */
export function useWorkspaceTasks(lifeContext: LifeContext, enabled = true) {
  const { list, error, ...read } = useTasksRefresh({
    enabled,
    scope: { kind: "personal", lifeContext },
    remoteFilterSpec: {},
    archived: false,
  });
  useEffect(() => (enabled ? registerShownTaskList(list.read) : undefined), [enabled, list]);
  // The cache has it one drawing sooner.
  const cached = enabled ? readUsableTasks(personalTaskListCache, lifeContext) : undefined;
  const { tasks } = useShownTasks({
    confirmed: enabled ? (cached ?? read.tasks) : NONE,
    rule: list.rule,
    beside: NONE,
    lockedProjectId: undefined,
    selectedId: null,
  });
  return {
    tasks: enabled ? tasks : NONE,
    isInitialLoading: read.isInitialLoading && !cached,
    isPartial: read.isPartial && !cached,
    /** All of it was read, if perhaps some time ago. */
    hasList: read.hasList || cached !== undefined,
    error: enabled ? error : null,
  };
}
