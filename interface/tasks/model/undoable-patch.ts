import { msg } from "@shared/i18n/msg";
import type { Task, UpdateTaskRequest } from "@shared/productivity/tasks";
import { resolveErrorMessage } from "../../base/error-messages";
import { afterPaint, trackWrite } from "../../data/pending-writes";
import type { useToast } from "../../kit/toasts/toast-provider";
import { buildUndoToast } from "../../kit/toasts/undoable";

export type UpdateTask = (id: string, patch: UpdateTaskRequest) => Promise<unknown>;
export type ShowToast = ReturnType<typeof useToast>["toast"];

interface UndoableTaskPatch {
  tasks: readonly Task[];
  /** Returns nothing if the task doesn't change. */
  patch: (task: Task) => UpdateTaskRequest | null | undefined;
  updateTask: UpdateTask;
  /** Shows the changes before they are sent. Returns a function that removes them again. */
  show?: ((patches: ReadonlyMap<string, UpdateTaskRequest>) => () => void) | undefined;
  toast: ShowToast;
  message: string;
  errorMessage: string;
}

/** Resolves to false if a change has failed. The other changes stay, and there is no "Undo". */
export async function runUndoableTaskPatch(run: UndoableTaskPatch): Promise<boolean> {
  const { tasks, patch, updateTask, show, toast, message, errorMessage } = run;
  const plan = tasks.flatMap((task) => {
    const next = patch(task);
    return next ? [{ id: task.id, next, undo: inverseOf(next, task) }] : [];
  });
  if (plan.length === 0) {
    return true;
  }

  const sendAll = async (side: "next" | "undo") => {
    const takeAway = show?.(new Map(plan.map((step) => [step.id, step[side]])));
    if (takeAway) {
      await afterPaint();
    }
    const sent = plan.map((step) => updateTask(step.id, step[side]));
    void Promise.allSettled(sent).then(takeAway);
    await Promise.all(sent);
  };
  const send = async (side: "next" | "undo", fallback: string) => {
    try {
      await trackWrite(sendAll(side));
      return true;
    } catch (failure) {
      toast.error(resolveErrorMessage(failure, fallback));
      return false;
    }
  };
  const restore = async () => void (await send("undo", msg("Could not undo")));

  const applied = await send("next", errorMessage);
  if (applied) {
    toast.success(message, { action: buildUndoToast({ message, snapshot: plan, restore }).action });
  }
  return applied;
}

const inverseOf = (patch: UpdateTaskRequest, task: Task): UpdateTaskRequest =>
  Object.fromEntries(Object.keys(patch).map((field) => [field, Reflect.get(task, field) ?? null]));
