import type { Task } from "@shared/productivity/tasks";
import { sendInTurn, trackWrite } from "../../data/pending-writes";
import { reorderAfterDrop } from "../../kit/reorder/order";
import type { TaskWrites } from "./context";
import type { TaskStoreHost } from "./host";
import { commitTaskListChange } from "./list-caches";
import { changeTasks, takeFields } from "./list-changes";
import { showEdits, type TaskEdit } from "./pending-changes";
import { withTaskSyncGuard } from "./sync-guard";
import { queueTaskUpdate } from "./task-updates";
import { watchAccount } from "./write-queue";

const placeAt =
  (position: number): TaskEdit =>
  (task) =>
    task.position === position ? task : { ...task, position };

export function createTaskReorder(host: TaskStoreHost): TaskWrites["reorderTasks"] {
  /** Reorders take turns. Each starts from the positions that those before it have really written. */
  let running: { last: Promise<unknown>; written: Map<string, number> } | undefined;

  return async (orderedIds, fromIndex, toIndex, dragIds = []) => {
    const order = reorderAfterDrop(orderedIds, fromIndex, toIndex, dragIds);
    if (order === orderedIds) {
      return;
    }
    const { list } = host();
    const isSameAccount = watchAccount();
    const confirmed = new Map(list.read().map((task) => [task.id, task]));
    const before = running?.last;
    const written = running?.written ?? new Map<string, number>();
    const takeAway = showEdits(new Map(order.map((id, position) => [id, placeAt(position)])));

    const reorder = withTaskSyncGuard(list.syncGuard, async () => {
      if (before) {
        await before;
      }
      const moves = order.flatMap((id, position) => {
        const task = confirmed.get(id);
        return task && (written.get(id) ?? task.position) !== position ? [{ task, position }] : [];
      });
      // The lists hear of them together: a long one would otherwise be drawn once for each.
      const answers = new Map<string, TaskEdit>();
      const onAnswer = (answer: Task) => {
        answers.set(answer.id, takeFields(answer, ["position"]));
        written.set(answer.id, answer.position);
      };
      try {
        await sendInTurn(moves, async ({ task, position }) => {
          if (isSameAccount()) {
            await queueTaskUpdate({ taskId: task.id, teamId: task.teamId, seen: task, patch: { position }, onAnswer });
          }
        });
      } catch (failure) {
        void list.refresh();
        throw failure;
      } finally {
        commitTaskListChange(changeTasks(answers));
        takeAway();
      }
    });

    const last = reorder.catch(() => {});
    running = { last, written };
    await trackWrite(reorder).finally(() => {
      if (running?.last === last) {
        running = undefined;
      }
    });
  };
}
