import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { Task } from "@shared/productivity/tasks";
import { createStateCell } from "../../base/state-cell";
import { otherLifeContext } from "../../data/life-context";
import { watchAccount } from "../../data/write-queue";
import type { TaskStoreHost } from "./host";
import {
  commitTaskListChange,
  findPersonalTaskInCache,
  findTaskInShownLists,
  findTeamTaskInCache,
} from "./list-caches";
import { addTask, changeTask, keepUnchanged, removeTasks, type TaskListChange, takeAnswer } from "./list-changes";
import { TASK_PAGE_SIZE } from "./list-query";
import { pendingChanges, withPendingEdits } from "./pending-changes";
import { isTeamScope } from "./scope";
import { isTaskSyncBlocked } from "./sync-guard";
import { isPersistedTaskId, resolveTaskId } from "./task-ids";

const NOTHING_JOINS = { archived: false, admits: () => false };

export type TaskLookup = ReturnType<typeof createTaskLookup>;

/** Finds a store's tasks: in its list, or beside it, where those wait that belong to another and are open here. */
export function createTaskLookup(host: TaskStoreHost) {
  const beside = createStateCell<{ tasks: readonly Task[] }>({ tasks: [] });

  function keepBeside(task: Task) {
    beside.set({ tasks: [task, ...beside.get().tasks.filter(({ id }) => id !== task.id)] });
  }

  const follow = (change: TaskListChange) => beside.set({ tasks: change(beside.get().tasks, NOTHING_JOINS) });

  function findConfirmed(taskId: string): Task | undefined {
    const id = resolveTaskId(taskId);
    const isIt = (task: Task) => task.id === id;
    const { list, scopeMeta } = host();
    const { scope } = scopeMeta;
    return (
      list.read().find(isIt) ??
      beside.get().tasks.find(isIt) ??
      pendingChanges.get().placeholders.find(isIt) ??
      (isTeamScope(scope)
        ? findTeamTaskInCache(scope.teamId, id)
        : // The calendar shows the tasks of both workspaces.
          (findPersonalTaskInCache(scope.lifeContext, id) ??
          findPersonalTaskInCache(otherLifeContext(scope.lifeContext), id) ??
          findTaskInShownLists(id)))
    );
  }

  function getTask(id: string): Task | undefined {
    const task = findConfirmed(id);
    return task && withPendingEdits([task])[0];
  }

  async function fetchTask(id: string): Promise<Task | null> {
    const isSameAccount = watchAccount();
    const task = isPersistedTaskId(id) ? await window.tasks.get(id).catch(() => null) : null;
    return isSameAccount() ? task : null;
  }

  /** For the open task: no list's refresh renews one beside it, and that of a long list comes late. */
  async function renew(id: string) {
    const { list } = host();
    const isBeside = beside.get().tasks.some((task) => task.id === id);
    const isInLongList = list.read().length > TASK_PAGE_SIZE && !isTaskSyncBlocked(list.syncGuard);
    if (!isPersistedTaskId(id) || !(isBeside || isInLongList)) {
      return;
    }
    const isSameAccount = watchAccount();
    try {
      const answer = await window.tasks.get(id);
      // A comment could come while its placeholder still shows.
      const tell = isSameAccount() && !isTaskSyncBlocked(list.syncGuard) ? commitTaskListChange : follow;
      tell(changeTask(id, (held) => keepUnchanged([held])(takeAnswer(answer, [])(held))));
    } catch (failure) {
      // After any other failure it stays as it was last seen.
      if (normalizeAuthIpcError(failure).code === "TASK_NOT_FOUND") {
        follow(removeTasks(new Set([id])));
      }
    }
  }

  return {
    beside,
    findConfirmed,
    getTask,

    /** A team's task is written through its team, also where it was opened from elsewhere. */
    teamOf(id: string): string | null {
      const { scope } = host().scopeMeta;
      return isTeamScope(scope) ? scope.teamId : (findConfirmed(id)?.teamId ?? null);
    },

    async loadTaskById(id: string): Promise<Task | null> {
      const held = findConfirmed(id);
      const task = held ?? (await fetchTask(id));
      const { list, scopeMeta } = host();
      const { scope } = scopeMeta;
      if (!task || (isTeamScope(scope) && task.teamId !== scope.teamId)) {
        return null;
      }
      if (isPersistedTaskId(task.id) && !list.read().includes(task)) {
        // Also one that joins the list: that may not have been loaded.
        keepBeside(task);
        if (list.rule.admits(task)) {
          commitTaskListChange(addTask(task));
        } else if (held && !isTeamScope(scope) && task.lifeContext !== scope.lifeContext) {
          // The other workspace's cache is kept fresh only while the calendar is open.
          void renew(task.id);
        }
      }
      return task;
    },

    /** Only the open one stays. */
    keepOnly(id: string | null) {
      beside.set({ tasks: beside.get().tasks.filter((task) => task.id === id) });
    },

    follow,
    renew,
  };
}
