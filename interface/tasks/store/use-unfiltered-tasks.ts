import { isNarrowedByService } from "../views/empty-kind";
import { useTasks } from "./context";
import { isTeamScope } from "./scope";
import { useWorkspaceTasks } from "./use-workspace-tasks";

/** All tasks of the nearest store's scope, even while filters reduce the store's own list. */
export function useUnfilteredTasks() {
  const store = useTasks();
  const isPart = !isTeamScope(store.scopeMeta.scope) && isNarrowedByService(store);
  const whole = useWorkspaceTasks(store.lifeContext, isPart);
  const { tasks, isInitialLoading, isPartial, hasList, error } = isPart ? whole : store;
  return {
    tasks,
    isLoading: isInitialLoading,
    isPartial,
    /** The reason why there is no list. Null if an older list can still be shown. */
    loadError: hasList ? null : error,
  };
}
