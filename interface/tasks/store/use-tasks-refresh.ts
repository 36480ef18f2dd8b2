import type { Task } from "@shared/productivity/tasks";
import { useEffect, useMemo, useState } from "react";
import { useStateCell } from "../../base/state-cell";
import { useLatest } from "../../base/use-latest";
import { onTasksDataChanged, type TasksChanged } from "../../data/data-events";
import { useReadPace } from "../../data/read-pace";
import { useSessionRecoveryRefresh } from "../../data/use-session-recovery-refresh";
import { useStaleResource } from "../../data/use-stale-resource";
import { useSyncInvalidation } from "../../data/use-sync-invalidation";
import type { HostedTaskList } from "./host";
import { personalTaskListCacheWithImports, teamTaskListCacheWithImports } from "./imported-tasks";
import {
  fetchPersonalTasks,
  fetchTeamTasks,
  firstPages,
  onTaskListChange,
  outdateTaskLists,
  personalListRule,
  readUsableTasks,
  teamListRule,
} from "./list-caches";
import { buildPersonalTaskListCacheKey, type RemoteTaskFilterSpec, TASK_PAGE_SIZE } from "./list-query";
import { isTeamScope, type TaskScope } from "./scope";
import { createTaskSyncGuard, isTaskSyncBlocked } from "./sync-guard";

const NO_TASKS: readonly Task[] = [];
/** Between two reads of a long list: five seconds for 5,000 tasks. */
const REST_MS_PER_TASK = 1;

interface ListInputs {
  enabled: boolean;
  scope: TaskScope;
  remoteFilterSpec: RemoteTaskFilterSpec;
  archived: boolean;
}

/** A scope's list as the service has confirmed it, kept in step with writes and events. */
export function useTasksRefresh({ enabled, scope, remoteFilterSpec, archived }: ListInputs) {
  const { lifeContext } = scope;
  const teamId = isTeamScope(scope) ? scope.teamId : undefined;
  const cache = teamId ? teamTaskListCacheWithImports : personalTaskListCacheWithImports;
  const key = teamId ?? buildPersonalTaskListCacheKey(lifeContext, remoteFilterSpec, archived);
  const rule = useMemo(() => (teamId ? teamListRule(teamId) : personalListRule(key)), [teamId, key]);
  const [syncGuard] = useState(createTaskSyncGuard);

  const resource = useStaleResource({
    cache,
    key,
    // No fallback: however long ago the list was read, a failure doesn't take it off the screen.
    initial: NO_TASKS,
    enabled,
    forceOnMount: archived,
    fetcher: () =>
      teamId ? fetchTeamTasks(teamId, lifeContext) : fetchPersonalTasks(lifeContext, remoteFilterSpec, archived),
  });
  const { setData, refresh: load } = resource;
  const hasList = resource.hasLoaded && !resource.isUnavailable;

  // Until a filter's own list is there, the whole list stands in for it.
  const whole = hasList || teamId || archived ? undefined : readUsableTasks(cache, lifeContext);
  const standIn = useMemo(() => whole?.filter(rule.admits), [whole, rule]);
  const arrived = useStateCell(firstPages)[key];
  const firstPage = resource.isLoading && !standIn ? arrived : undefined;
  const tasks = standIn ?? firstPage ?? resource.data;
  const latest = useLatest({ cache, key, rule, tasks, hasList, enabled });

  const [loadWhenFree] = useState(() => async (quiet: boolean) => {
    if (isTaskSyncBlocked(syncGuard)) {
      syncGuard.missed = () => void load({ quiet });
    } else {
      await load({ quiet });
    }
  });

  const isWhole = enabled && hasList && key === (teamId ?? lifeContext);
  const list = useMemo((): HostedTaskList => {
    function refresh({ force = true } = {}): Promise<void> {
      if (force) {
        latest.current.cache.outdate(latest.current.key);
      }
      return loadWhenFree(false);
    }
    const read = () => readUsableTasks(latest.current.cache, latest.current.key) ?? latest.current.tasks;
    return { rule, syncGuard, isWhole, read, refresh };
  }, [latest, rule, syncGuard, isWhole, loadWhenFree]);

  useEffect(
    () =>
      onTaskListChange((change) => {
        const { cache, key, rule, tasks, hasList, enabled } = latest.current;
        if (!enabled) {
          return;
        }
        const cached = readUsableTasks(cache, key);
        const next = cached ?? change(tasks, rule);
        // What was never loaded must not become an entry that passes for the whole list.
        if ((cached || hasList) && next !== tasks) {
          setData(next);
        }
      }),
    [latest, setData],
  );

  // Heard first, and also while fetching is paused.
  useEffect(() => onTasksDataChanged(outdateTaskLists), []);
  const concerns = (change: TasksChanged = {}) =>
    (teamId ? change.teamId === teamId : !change.teamId) && (change.lifeContext ?? lifeContext) === lifeContext;
  // Quietly, because a long list takes its time, and would be dimmed whenever anybody works in it.
  const readInTime = useReadPace(() => loadWhenFree(true));
  useSyncInvalidation(
    ({ force }, change) => {
      const cached = readUsableTasks(cache, key);
      if (change?.syncFromCache) {
        if (cached) {
          setData(cached);
        }
      } else if (change?.origin && tasks.length > TASK_PAGE_SIZE) {
        // An event doesn't say which task has changed: only the whole list tells.
        readInTime(change.origin, tasks.length * REST_MS_PER_TASK);
      } else {
        outdateTaskLists(change ?? { teamId, force });
        void loadWhenFree(false);
      }
    },
    onTasksDataChanged,
    { enabled, shouldHandle: concerns },
  );
  // No event arrived while the network was away.
  useSessionRecoveryRefresh(list.refresh, enabled && resource.error === null);

  return {
    tasks,
    list,
    hasList,
    isInitialLoading: resource.isLoading && !standIn && !firstPage,
    isRefreshing: resource.isRefreshing || firstPage !== undefined,
    isPartial: firstPage !== undefined,
    error: resource.error,
  };
}
