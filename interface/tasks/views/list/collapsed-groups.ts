import { useEffectEvent, useLayoutEffect, useState } from "react";
import { readScopedStorageItem, writeScopedStorageItem } from "../../../data/scoped-storage";
import { DATE_GROUPS_COLLAPSED_BY_DEFAULT, type TaskGroupBy, type TaskListGroup } from "../../model/grouping";
import { takeNewTasks } from "../../store/new-tasks";
import { isTeamScope, type TaskScope } from "../../store/scope";
import { steadyTaskKey } from "../../store/task-ids";

export const resolveTasksListScopeKey = (scope: TaskScope): string =>
  isTeamScope(scope) ? `team:${scope.teamId}` : scope.lifeContext;

const storageKey = (...parts: string[]) => ["tarnivex:tasks-list.collapsed", ...parts].join(":");

/** Null if the user hasn't opened or closed the group. */
export function readTasksListGroupCollapsed(scopeKey: string, grouping: TaskGroupBy, groupKey: string): boolean | null {
  const stored = readScopedStorageItem(storageKey(scopeKey, grouping, groupKey));
  return stored === null ? null : stored === "1";
}

export const writeTasksListGroupCollapsed = (
  scopeKey: string,
  grouping: TaskGroupBy,
  groupKey: string,
  collapsed: boolean,
): void => writeScopedStorageItem(storageKey(scopeKey, grouping, groupKey), collapsed ? "1" : "0");

/**
 * The closed groups, stored for each scope and grouping. When the user's own new task appears in a group, the group opens
 * and the list scrolls to the task.
 */
export function useCollapsedGroups(scope: TaskScope, grouping: TaskGroupBy, groups: readonly TaskListGroup[]) {
  const scopeKey = resolveTasksListScopeKey(scope);
  // Also kept here, in case it can't be stored.
  const [chosen, setChosen] = useState<Readonly<Record<string, boolean>>>({});
  const isGroupCollapsed = (key: string) =>
    grouping !== "none" &&
    (chosen[storageKey(scopeKey, grouping, key)] ??
      readTasksListGroupCollapsed(scopeKey, grouping, key) ??
      (grouping === "date" && DATE_GROUPS_COLLAPSED_BY_DEFAULT.has(key)));
  const setGroupCollapsed = (key: string, collapsed: boolean) => {
    writeTasksListGroupCollapsed(scopeKey, grouping, key, collapsed);
    setChosen((before) => ({ ...before, [storageKey(scopeKey, grouping, key)]: collapsed }));
  };
  const showNewTasks = useEffectEvent(() => {
    for (const { key, tasks } of groups) {
      const [made] = takeNewTasks(tasks);
      if (made) {
        if (isGroupCollapsed(key)) {
          setGroupCollapsed(key, false);
        }
        requestAnimationFrame(() => scrollToTask(made.id));
      }
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: new tasks only appear with new groups
  useLayoutEffect(() => showNewTasks(), [groups]);
  return { isGroupCollapsed, setGroupCollapsed };
}

/** The task may have got its final id since. */
function scrollToTask(id: string): void {
  const rows = [...document.querySelectorAll<HTMLElement>("[data-task-id]")];
  const row = rows.find(({ dataset }) => steadyTaskKey(dataset.taskId ?? "") === steadyTaskKey(id));
  row?.scrollIntoView?.({ block: "nearest" });
}
