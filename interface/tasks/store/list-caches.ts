import type { LifeContext } from "@shared/common/life-context";
import type { Task } from "@shared/productivity/tasks";
import { createStateCell } from "../../base/state-cell";
import {
  createAccountCache,
  currentAccountSession,
  registerClearableCache,
  registerTeamCache,
} from "../../data/client-caches";
import type { TasksChanged } from "../../data/data-events";
import type { StaleCache } from "../../data/stale-cache";
import { keepUnchanged, type TaskListChange, type TaskListRule } from "./list-changes";
import {
  buildPersonalTaskListCacheKey,
  buildRemoteListTasksQuery,
  FURTHER_PAGE_SIZE,
  type RemoteTaskFilterSpec,
  readPersonalTaskListCacheKey,
  TASK_PAGE_SIZE,
} from "./list-query";

/** The caches hold what the service has confirmed, never a change that is still on its way. */
export type TaskListCache = StaleCache<readonly Task[]>;

/** By `buildPersonalTaskListCacheKey`: a life context alone is the key of its whole list. */
export const personalTaskListCache: TaskListCache = createAccountCache();
/** By team id. */
export const teamTaskListCache: TaskListCache = createAccountCache();

export const invalidateTeamTaskListCache = (teamId: string) => teamTaskListCache.invalidate(teamId);
registerTeamCache(invalidateTeamTaskListCache);

export function readUsableTasks(cache: TaskListCache, key: string): readonly Task[] | undefined {
  const entry = cache.get(key);
  return cache.isUsable(entry) ? entry?.value : undefined;
}

export const findPersonalTaskInCache = (lifeContext: LifeContext, taskId: string) =>
  readUsableTasks(personalTaskListCache, lifeContext)?.find(({ id }) => id === taskId);

/** The workspaces' lists that a page shows beside its store's. They stay on screen when their cache entry has expired. */
const shownLists = new Set<() => readonly Task[]>();

/** Returns a function that takes the list out again. */
export function registerShownTaskList(read: () => readonly Task[]): () => void {
  shownLists.add(read);
  return () => void shownLists.delete(read);
}

export const findTaskInShownLists = (taskId: string) =>
  [...shownLists].flatMap((read) => read().find(({ id }) => id === taskId) ?? [])[0];

export const findTeamTaskInCache = (teamId: string, taskId: string) =>
  readUsableTasks(teamTaskListCache, teamId)?.find(({ id }) => id === taskId);

export function personalListRule(key: string): TaskListRule {
  const { lifeContext, archived, ...filters } = readPersonalTaskListCacheKey(key);
  const filtered = (["categoryId", "projectId", "assigneeId", "status"] as const).filter((field) => filters[field]);
  return {
    archived,
    admits: (task) =>
      task.teamId === null &&
      task.lifeContext === lifeContext &&
      (task.archivedAt !== null) === archived &&
      filtered.every((field) => task[field] === filters[field]),
  };
}

export const teamListRule = (teamId: string): TaskListRule => ({
  archived: false,
  admits: (task) => task.teamId === teamId && task.archivedAt === null,
});

/** Also those that nobody shows: they ask nothing now, and are read when they are shown again. */
export function outdateTaskLists({ teamId, lifeContext, force, syncFromCache }: TasksChanged = {}): void {
  if (syncFromCache) {
    return;
  }
  if (teamId) {
    teamTaskListCache.outdate(teamId);
  } else if (force) {
    for (const key of [...personalTaskListCache.keys(), ...personalTaskListCache.inFlight.keys()]) {
      if (!lifeContext || readPersonalTaskListCacheKey(key).lifeContext === lifeContext) {
        personalTaskListCache.outdate(key);
      }
    }
  }
}

/** By key, while a personal list is read for the first time: something to show, though never in place of the list. */
export const firstPages = createStateCell<Record<string, readonly Task[] | undefined>>({});
registerClearableCache(() => amendFirstPages(() => undefined));

function amendFirstPages(change: (tasks: readonly Task[], key: string) => readonly Task[] | undefined) {
  for (const [key, tasks] of Object.entries(firstPages.get())) {
    firstPages.set({ [key]: tasks && change(tasks, key) });
  }
}

const changeListeners = new Set<(change: TaskListChange) => void>();

export function onTaskListChange(listener: (change: TaskListChange) => void): () => void {
  changeListeners.add(listener);
  return () => void changeListeners.delete(listener);
}

/** Reaches every list: the cached ones, those on screen and those being fetched. */
export function commitTaskListChange(change: TaskListChange): void {
  personalTaskListCache.amend((tasks, key) => change(tasks, personalListRule(key)));
  teamTaskListCache.amend((tasks, teamId) => change(tasks, teamListRule(teamId)));
  amendFirstPages((tasks, key) => change(tasks, personalListRule(key)));
  for (const listener of [...changeListeners]) {
    listener(change);
  }
}

/** Every task of a personal list, page by page; one that moved between two pages counts once. */
export function fetchPersonalTasks(lifeContext: LifeContext, spec: RemoteTaskFilterSpec = {}, archived = false) {
  const key = buildPersonalTaskListCacheKey(lifeContext, spec, archived);
  const query = buildRemoteListTasksQuery(lifeContext, spec, archived) ?? {
    lifeContext,
    limit: TASK_PAGE_SIZE,
    archived,
  };
  const begunIn = currentAccountSession();
  const showFirst = (tasks?: readonly Task[]) =>
    begunIn === currentAccountSession() && firstPages.set({ [key]: tasks });

  return fetchUpToDate(personalTaskListCache, key, personalListRule(key), async (keep) => {
    const tasks = new Map<string, Task>();
    let cursor: string | undefined;
    do {
      const page = await window.tasks.list({ ...query, ...(cursor && { cursor, limit: FURTHER_PAGE_SIZE }) });
      for (const task of page.tasks) {
        tasks.set(task.id, keep(task));
      }
      // Done tasks alone would look like an empty list.
      const isWorthShowing = page.nextCursor && page.tasks.some(({ status }) => status !== "done");
      if (isWorthShowing && !firstPages.get()[key] && !readUsableTasks(personalTaskListCache, key)) {
        showFirst([...tasks.values()]);
      }
      cursor = page.nextCursor;
    } while (cursor);
    return [...tasks.values()];
    // Only when the whole list has taken its place.
  }).finally(() => setTimeout(() => showFirst()));
}

export const fetchTeamTasks = (teamId: string, lifeContext: LifeContext) =>
  fetchUpToDate(teamTaskListCache, teamId, teamListRule(teamId), async (keep) =>
    (await window.tasks.listByTeam(teamId, { lifeContext })).tasks.map(keep),
  );

/** A list may have been read before a write that was answered sooner. Such writes are made on it once more. */
async function fetchUpToDate(
  cache: TaskListCache,
  key: string,
  rule: TaskListRule,
  /** Compares page by page, which makes no long task of a long list. */
  read: (keep: (fetched: Task) => Task) => Promise<readonly Task[]>,
): Promise<readonly Task[]> {
  const meanwhile: TaskListChange[] = [];
  const stopListening = onTaskListChange((change) => meanwhile.push(change));
  try {
    const fetched = await read(keepUnchanged(cache.get(key)?.value ?? []));
    const current = meanwhile.reduce((tasks, change) => change(tasks, rule), fetched);
    const held = cache.get(key)?.value;
    return held?.length === current.length && held.every((task, index) => task === current[index]) ? held : current;
  } finally {
    stopListening();
  }
}
