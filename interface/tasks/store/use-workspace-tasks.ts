import type { LifeContext } from "@shared/common/life-context";
import type { Task } from "@shared/productivity/tasks";
import { useEffect } from "react";
import { personalTaskListCache, readUsableTasks, registerShownTaskList } from "./list-caches";
import { useShownTasks } from "./use-shown-tasks";
import { useTasksRefresh } from "./use-tasks-refresh";

const NONE: readonly Task[] = [];

/** All personal tasks of a workspace, which need not be the nearest store's. Read only while `enabled`. */
export function useWorkspaceTasks(lifeContext: LifeContext, enabled = true) {
  const { list, error, ...read } = useTasksRefresh({
    enabled,
    scope: { kind: "personal", lifeContext },
    remoteFilterSpec: {},
    archived: false,
  });
  useEffect(() => (enabled ? registerShownTaskList(list.read) : undefined), [enabled, list]);
  // The cache is up to date one render earlier than the hook's state.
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
    /** The whole list has been read at some time. */
    hasList: read.hasList || cached !== undefined,
    error: enabled ? error : null,
  };
}
