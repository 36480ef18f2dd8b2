import { isNarrowedByService } from "../views/empty-kind";
import { useTasks } from "./context";
import { isTeamScope } from "./scope";
import { useWorkspaceTasks } from "./use-workspace-tasks";

/** All tasks of the nearest store's scope. Under some filters the store's own list holds only a part. */
export function useUnfilteredTasks() {
  const store = useTasks();
  const isPart = !isTeamScope(store.scopeMeta.scope) && isNarrowedByService(store);
  const whole = useWorkspaceTasks(store.lifeContext, isPart);
  const { tasks, isInitialLoading, isPartial, hasList, error } = isPart ? whole : store;
  return {
    tasks,
    isLoading: isInitialLoading,
    isPartial,
    /** Why there is no list. One that merely couldn't be renewed has no error. */
    loadError: hasList ? null : error,
  };
}
