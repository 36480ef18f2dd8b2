import type { Task } from "@shared/productivity/tasks";
import { isNarrowedByService } from "../views/empty-kind";
import { useTasks } from "./context";
import { personalTaskListCache, readUsableTasks } from "./list-caches";
import { isTeamScope } from "./scope";
import { useShownTasks } from "./use-shown-tasks";
import { useTasksRefresh } from "./use-tasks-refresh";

const NONE: readonly Task[] = [];

/** All tasks of the nearest store's scope, for counts. Under some filters the store's own list holds only a part. */
export function useUnfilteredTasks(): readonly Task[] {
  const store = useTasks();
  const { scope } = store.scopeMeta;
  const isPart = !isTeamScope(scope) && isNarrowedByService(store);
  const whole = useTasksRefresh({ enabled: isPart, scope, remoteFilterSpec: {}, archived: false });
  const { tasks } = useShownTasks({
    // The cache has it one drawing sooner.
    confirmed: isPart ? (readUsableTasks(personalTaskListCache, scope.lifeContext) ?? whole.tasks) : NONE,
    rule: whole.list.rule,
    beside: NONE,
    lockedProjectId: undefined,
    selectedId: null,
  });
  return isPart ? tasks : store.tasks;
}
