import { ignoreErrors } from "../../base/ignore-errors";
import { enqueueWrite } from "../../data/write-queue";
import { resolveTaskId } from "./task-ids";

/** Queues a write behind the task's earlier ones, including those made under its temporary id. */
export const enqueueTaskWrite = <Answer>(taskId: string, send: (storedId: string) => Promise<Answer>) =>
  enqueueWrite(taskId, send, resolveTaskId);

/** For writes that are pointless but not wrong when somebody else has deleted the task. */
export const throwUnlessDeleted = ignoreErrors("TASK_NOT_FOUND");
