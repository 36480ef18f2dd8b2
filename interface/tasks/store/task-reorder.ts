import { AuthError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import type { Task } from "@shared/productivity/tasks";
import { sendInTurn, trackWrite } from "../../data/pending-writes";
import { reorderAfterDrop } from "../../kit/reorder/order";
import { type PositionWrite, planPositions } from "../model/positions";
import type { TaskWrites } from "./context";
import type { HostedTaskList, TaskStoreHost } from "./host";
import { commitTaskListChange } from "./list-caches";
import { changeTasks, takeFields } from "./list-changes";
import { showEdits, type TaskEdit } from "./pending-changes";
import { withTaskSyncGuard } from "./sync-guard";
import { queueTaskUpdate } from "./task-updates";
import { throwUnlessDeleted, watchAccount } from "./write-queue";

/** Between the stints of a long reorder the list is refreshed, and the service is left in peace. */
const STINT_WRITES = 100;
export const REORDER_REST_MS = 5000;

const placeAt =
  (position: number): TaskEdit =>
  (task) =>
    task.position === position ? task : { ...task, position };

export function createTaskReorder(host: TaskStoreHost): TaskWrites["reorderTasks"] {
  /** Reorders of the same tasks take turns. Each starts from the positions that those before it have really written. */
  const running = new Map<Promise<void>, ReadonlySet<string>>();
  const written = new Map<string, number>();

  async function writeStint(writes: readonly PositionWrite[], list: HostedTaskList, isSameAccount: () => boolean) {
    // The lists hear of them together: a long one would otherwise be drawn once for each.
    const answers = new Map<string, TaskEdit>();
    const onAnswer = (answer: Task) => {
      answers.set(answer.id, takeFields(answer, ["position"]));
      written.set(answer.id, answer.position);
    };
    try {
      await sendInTurn(writes, async ({ task, position }) => {
        if (isSameAccount()) {
          const update = { taskId: task.id, teamId: task.teamId, seen: task, patch: { position }, onAnswer };
          await queueTaskUpdate(update).catch(throwUnlessDeleted);
        }
      });
    } catch (failure) {
      void list.refresh();
      throw failure;
    } finally {
      commitTaskListChange(changeTasks(answers));
    }
  }

  return async (orderedIds, fromIndex, toIndex, dragIds = []) => {
    const order = reorderAfterDrop(orderedIds, fromIndex, toIndex, dragIds);
    if (order === orderedIds) {
      return;
    }
    const { list, scopeMeta } = host();
    const isSameAccount = watchAccount();
    const confirmed = new Map(list.read().map((task) => [task.id, task]));
    const movedIds = new Set(dragIds.length > 1 ? dragIds : orderedIds.slice(fromIndex, fromIndex + 1));
    const earlier = [...running].filter(([, ids]) => order.some((id) => ids.has(id))).map(([reorder]) => reorder);
    const takeAway = showEdits(new Map(order.map((id, position) => [id, placeAt(position)])));

    async function applyTaskReorder() {
      if (earlier.length > 0) {
        await Promise.allSettled(earlier);
      }
      const tasks = order.map((id) => {
        const task = confirmed.get(id);
        return task && placeAt(written.get(id) ?? task.position)(task);
      });
      const writes = planPositions(tasks, movedIds, (task) => scopeMeta.canEditTask(task));
      if (!writes) {
        throw new AuthError(getUserErrorMessage("INSUFFICIENT_PERMISSIONS"), "INSUFFICIENT_PERMISSIONS");
      }
      for (let sent = 0; sent < writes.length && isSameAccount(); sent += STINT_WRITES) {
        if (sent > 0) {
          await new Promise((resolve) => setTimeout(resolve, REORDER_REST_MS));
        }
        const stint = writes.slice(sent, sent + STINT_WRITES);
        await withTaskSyncGuard(list.syncGuard, () => writeStint(stint, list, isSameAccount));
      }
    }

    const reorder = trackWrite(applyTaskReorder());
    running.set(reorder, new Set(order));
    await reorder.finally(() => {
      takeAway();
      running.delete(reorder);
      if (running.size === 0) {
        written.clear();
      }
    });
  };
}
