import type { LifeContext } from "@shared/common/life-context";
import type { Task } from "@shared/productivity/tasks";
import { registerClearableCache } from "../../data/client-caches";
import { dispatchTasksDataChanged } from "../../data/data-events";
import {
  personalListRule,
  personalTaskListCache,
  readUsableTasks,
  type TaskListCache,
  teamTaskListCache,
} from "./list-caches";
import { readPersonalTaskListCacheKey } from "./list-query";

/** After an import from a calendar, the service's lists may lack the new tasks for this long. */
export const REMEMBERED_IMPORT_TTL_MS = 30_000;

export interface ImportScope {
  teamId?: string | undefined;
  lifeContext?: LifeContext | undefined;
}

/** Imported tasks by id. `scope` is a team's id or a life context. */
const remembered = new Map<string, { task: Task; scope: string; expiresAt: number }>();
registerClearableCache(() => remembered.clear());

export function rememberImportedTasks(tasks: readonly Task[], scope: string, now = Date.now()): void {
  for (const task of tasks) {
    remembered.set(task.id, { task, scope, expiresAt: now + REMEMBERED_IMPORT_TTL_MS });
  }
}

/** Called when a task is written to: from then on, a list without it is believed. */
export const forgetImportedTask = (id: string): void => void remembered.delete(id);

export function prependMissingImportedTasks(current: readonly Task[], listKey: string, now = Date.now()) {
  const missing: Task[] = [];
  for (const [id, { task, scope, expiresAt }] of remembered) {
    if (expiresAt <= now) {
      remembered.delete(id);
    } else if (scope === scopeOfKey(listKey) && belongsIn(listKey, task) && !current.some((held) => held.id === id)) {
      missing.push(task);
    }
  }
  return missing.length > 0 ? [...missing, ...current] : current;
}

/** Works for both kinds of key: a team's id is returned as it is, a personal key as its life context. */
const scopeOfKey = (key: string) => readPersonalTaskListCacheKey(key).lifeContext;

/** A filtered list and the archive only take tasks that fit. */
const belongsIn = (key: string, task: Task) => key === scopeOfKey(key) || personalListRule(key).admits(task);

export const bindImportedTaskListCache = (cache: TaskListCache): TaskListCache => ({
  ...cache,
  set: (key, tasks, options) => cache.set(key, prependMissingImportedTasks(tasks, key), options),
});

export const personalTaskListCacheWithImports = bindImportedTaskListCache(personalTaskListCache);
export const teamTaskListCacheWithImports = bindImportedTaskListCache(teamTaskListCache);

export const mergeTasksIntoList = (current: readonly Task[], imported: readonly Task[]): readonly Task[] =>
  imported.reduce((tasks, task) => {
    const index = tasks.findIndex(({ id }) => id === task.id);
    return index < 0 ? tasks.toSpliced(0, 0, task) : tasks.with(index, task);
  }, current);

export const personalCacheKeysForContext = (lifeContext: LifeContext): string[] =>
  personalTaskListCache.keys().filter((key) => scopeOfKey(key) === lifeContext);

/** Callers announce the change afterwards, with `syncFromCache`. */
export function mergeImportedTasksIntoCaches({ teamId, lifeContext }: ImportScope, imported: readonly Task[]): void {
  const scope = teamId ?? lifeContext;
  if (imported.length === 0 || !scope) {
    return;
  }
  rememberImportedTasks(imported, scope);
  const cache = teamId ? teamTaskListCache : personalTaskListCache;
  const keys = lifeContext && !teamId ? personalCacheKeysForContext(lifeContext) : [];
  // Read all lists before writing any, because writing an entry removes expired ones.
  const lists = [...new Set([scope, ...keys])].map((key) => ({ key, tasks: readUsableTasks(cache, key) }));
  for (const { key, tasks } of lists) {
    if (tasks) {
      cache.set(
        key,
        mergeTasksIntoList(
          tasks,
          imported.filter((task) => belongsIn(key, task)),
        ),
      );
    }
  }
  // With only the imported tasks in it, the cache entry would be taken for the whole list.
  if (lists.some(({ tasks }) => !tasks)) {
    dispatchTasksDataChanged({ teamId, lifeContext, force: true });
  }
}
