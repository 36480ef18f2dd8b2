import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { enqueueWrite } from "../../data/write-queue";
import { resolveTaskId } from "./task-ids";

/** The writes of a placeholder and of the task that it became take turns. */
export const enqueueTaskWrite = <Answer>(taskId: string, send: (storedId: string) => Promise<Answer>) =>
  enqueueWrite(taskId, send, resolveTaskId);

/** For a write that has nothing left to do when somebody else has deleted its task. */
export function throwUnlessDeleted(failure: unknown): void {
  if (normalizeAuthIpcError(failure).code !== "TASK_NOT_FOUND") {
    throw failure;
  }
}
