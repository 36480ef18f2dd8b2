import type { LifeContext } from "@shared/common/life-context";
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

/** Finds the tasks that a store knows: those in its list, and those from elsewhere that are open in its panel. */
export function createTaskLookup(host: TaskStoreHost) {
  const beside = createStateCell<{ tasks: readonly Task[] }>({ tasks: [] });
  /** The teams of the tasks from elsewhere. Kept when they are closed, because "Undo" may still change them. */
  const teamsBeside = new Map<string, string | null>();

  function keepBeside(task: Task) {
    teamsBeside.set(task.id, task.teamId);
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

  /** Reloads the open task on its own. A task from elsewhere is in no list, and a long list is reloaded late. */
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
      // Don't touch the lists while writes are running: a new comment could show twice, beside its placeholder.
      const tell = isSameAccount() && !isTaskSyncBlocked(list.syncGuard) ? commitTaskListChange : follow;
      tell(changeTask(id, (held) => keepUnchanged([held])(takeAnswer(answer, [])(held))));
    } catch (failure) {
      // After any other failure, keep showing the task as it was.
      if (normalizeAuthIpcError(failure).code === "TASK_NOT_FOUND") {
        follow(removeTasks(new Set([id])));
      }
    }
  }

  return {
    beside,
    keepBeside,
    findConfirmed,
    getTask,

    /** The team whose requests write this task, or null. A personal list can have a team's task open too. */
    teamOf(id: string): string | null {
      const { scope } = host().scopeMeta;
      return isTeamScope(scope) ? scope.teamId : (findConfirmed(id)?.teamId ?? teamsBeside.get(id) ?? null);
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
        // Kept here even if it belongs in the list, because the list may not have been loaded.
        keepBeside(task);
        if (list.rule.admits(task)) {
          commitTaskListChange(addTask(task));
        } else if (held && !isTeamScope(scope) && task.lifeContext !== scope.lifeContext) {
          // The other workspace's cache is only kept up to date while the calendar is open.
          void renew(task.id);
        }
      }
      return task;
    },

    /** Forgets all tasks from elsewhere except this one. */
    keepOnly(id: string | null) {
      beside.set({ tasks: beside.get().tasks.filter((task) => task.id === id) });
    },

    /** Forgets the tasks of the other workspace. */
    enterWorkspace(lifeContext: LifeContext) {
      const stays = (task: Task) => task.teamId !== null || task.lifeContext === lifeContext;
      beside.set({ tasks: beside.get().tasks.filter(stays) });
    },

    follow,
    renew,
  };
}
