import { isServerUnreachableError } from "@shared/errors/connectivity";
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
  /** Only gets a smaller number than that of `tasks` if some changes have failed. */
  message: (count: number) => string;
  errorMessage: string;
}

/** Resolves to false if a change has failed. The other changes stay, and "Undo" takes them back. */
export async function runUndoableTaskPatch(run: UndoableTaskPatch): Promise<boolean> {
  const { tasks, patch, updateTask, show, toast, message, errorMessage } = run;
  const plan = tasks.flatMap((task) => {
    const next = patch(task);
    return next ? [{ id: task.id, next, undo: inverseOf(next, task) }] : [];
  });
  if (plan.length === 0) {
    return true;
  }

  type Steps = typeof plan;
  /** Returns the steps that have succeeded, and those whose answer was lost, which may have succeeded too. */
  const send = async (steps: Steps, side: "next" | "undo", fallback: string) => {
    const takeAway = show?.(new Map(steps.map((step) => [step.id, step[side]])));
    if (takeAway) {
      await afterPaint();
    }
    const sent = steps.map((step) => updateTask(step.id, step[side]));
    // The first failure is shown at once, while others are still running.
    Promise.all(sent).catch((failure: unknown) => toast.error(resolveErrorMessage(failure, fallback)));
    const answers = await Promise.allSettled(sent);
    takeAway?.();
    const isLost = (answer?: PromiseSettledResult<unknown>) =>
      answer?.status === "rejected" && isServerUnreachableError(answer.reason);
    return {
      changed: steps.filter((_, index) => answers[index]?.status === "fulfilled"),
      unsure: steps.filter((_, index) => isLost(answers[index])),
    };
  };
  const restore = (steps: Steps) => void trackWrite(send(steps, "undo", msg("Could not undo")));

  const { changed, unsure } = await trackWrite(send(plan, "next", errorMessage));
  const isWhole = changed.length === plan.length;
  if (changed.length > 0) {
    const undo = buildUndoToast({
      message: message(isWhole ? tasks.length : changed.length),
      snapshot: [...changed, ...unsure],
      restore,
    });
    toast.success(undo.message, { action: undo.action });
  }
  return isWhole;
}

const inverseOf = (patch: UpdateTaskRequest, task: Task): UpdateTaskRequest =>
  Object.fromEntries(Object.keys(patch).map((field) => [field, Reflect.get(task, field) ?? null]));
