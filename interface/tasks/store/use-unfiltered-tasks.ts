import type { Task } from "@shared/productivity/tasks";
import { isNarrowedByService } from "../views/empty-kind";
import { useTasks } from "./context";
import { personalTaskListCache, readUsableTasks } from "./list-caches";
import { isTeamScope } from "./scope";
import { useShownTasks } from "./use-shown-tasks";
import { useTasksRefresh } from "./use-tasks-refresh";

const NONE: readonly Task[] = [];

/** All tasks of the nearest store's scope. Under some filters the store's own list holds only a part. */
export function useUnfilteredTasks() {
  const store = useTasks();
  const { scope } = store.scopeMeta;
  const isPart = !isTeamScope(scope) && isNarrowedByService(store);
  const whole = useTasksRefresh({ enabled: isPart, scope, remoteFilterSpec: {}, archived: false });
  // The cache has it one drawing sooner.
  const cached = isPart ? readUsableTasks(personalTaskListCache, scope.lifeContext) : undefined;
  const { tasks } = useShownTasks({
    confirmed: isPart ? (cached ?? whole.tasks) : NONE,
    rule: whole.list.rule,
    beside: NONE,
    lockedProjectId: undefined,
    selectedId: null,
  });
  const { isInitialLoading, isPartial, hasList, error } = isPart ? whole : store;
  return {
    tasks: isPart ? tasks : store.tasks,
    isLoading: isInitialLoading && !cached,
    isPartial: isPartial && !cached,
    /** Why there is no list. One that merely couldn't be renewed has no error. */
    loadError: hasList || cached ? null : error,
  };
}
