import { readField } from "@shared/common/read-field";
import { AuthError, normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { BASE_FIELDS, buildTaskEditBase } from "@shared/productivity/task-edit-base";
import type { Task, TaskEditBase, UpdateTaskRequest } from "@shared/productivity/tasks";
import { dispatchTasksDataChanged } from "../../data/data-events";
import { isWindowClosing } from "../../data/pending-writes";
import { withTaskEcho } from "../../data/task-echoes";
import { watchAccount } from "../../data/write-queue";
import { forgetImportedTask } from "./imported-tasks";
import { commitTaskListChange } from "./list-caches";
import { changeTask, takeAnswer } from "./list-changes";
import { resolveTaskId, TEMP_TASK_ID_PREFIX } from "./task-ids";
import { enqueueTaskWrite } from "./task-turns";

interface OwnUpdate {
  taskId: string;
  patch: UpdateTaskRequest;
  /** What it left behind, once it has succeeded. */
  answer?: Task;
  failed?: boolean;
}

const unanswered = new Set<OwnUpdate>();

interface TaskUpdate {
  taskId: string;
  teamId: string | null;
  /** The confirmed task at the moment of the change. */
  seen: Task | undefined;
  patch: UpdateTaskRequest;
  /** Runs before the task's next write leaves. */
  onAnswer: (answer: Task) => void;
}

/**
 * Sends a patch in its task's turn. It expects what the user saw, except in a field that an own update was still
 * changing: there it expects what that one left behind, or the user would be in conflict with themselves.
 */
export function queueTaskUpdate({ taskId, teamId, seen, patch, onAnswer }: TaskUpdate): Promise<Task> {
  const earlier = [...unanswered].filter((update) => resolveTaskId(update.taskId) === resolveTaskId(taskId));
  const own: OwnUpdate = { taskId, patch };
  unanswered.add(own);

  return enqueueTaskWrite(taskId, async (id) => {
    // A placeholder whose task was never made, or isn't yet when the window closes.
    if (id.startsWith(TEMP_TASK_ID_PREFIX)) {
      throw new AuthError(getUserErrorMessage("TASK_NOT_FOUND"), "TASK_NOT_FOUND");
    }
    const expected = expectedOf(patch, seen, earlier);
    const { expected: _own, ...fields } = patch;
    const request = { ...fields, ...(expected && Object.keys(expected).length > 0 && { expected }) };
    forgetImportedTask(id);
    try {
      const sent = teamId ? window.tasks.updateForTeam(teamId, id, request) : window.tasks.update(id, request);
      own.answer = await withTaskEcho(teamId, sent).catch((failure) => settleConflict(failure, id, fields));
    } catch (failure) {
      own.failed = true;
      if (isConflict(failure)) {
        dispatchTasksDataChanged({ ...(teamId ? { teamId } : { lifeContext: seen?.lifeContext }), force: true });
      }
      throw failure;
    }
    onAnswer(own.answer);
    return own.answer;
  }).finally(() => unanswered.delete(own));
}

const isConflict = (failure: unknown) => normalizeAuthIpcError(failure).code === "TASK_EDIT_CONFLICT";

/** Shows the other's version without waiting for the whole list. Two who have done the same are not in conflict. */
async function settleConflict(failure: unknown, id: string, fields: object): Promise<Task> {
  const isSameAccount = watchAccount();
  const theirs = isConflict(failure) ? await window.tasks.get(id).catch(() => null) : null;
  if (theirs && isSameAccount()) {
    commitTaskListChange(changeTask(id, takeAnswer(theirs, [])));
    if (Object.entries(fields).every(([field, value]) => readField(theirs, field) === value)) {
      return theirs;
    }
  }
  throw failure;
}

function expectedOf(patch: UpdateTaskRequest, seen: Task | undefined, earlier: readonly OwnUpdate[]) {
  const left: TaskEditBase = {};
  for (const update of earlier) {
    // A closing window waits for no answers, and takes it that they will be as asked for.
    const outcome = update.answer ?? (isWindowClosing() && !update.failed ? update.patch : undefined);
    for (const field of BASE_FIELDS) {
      if (outcome && update.patch[field] !== undefined) {
        Object.assign(left, { [field]: outcome[field] });
      }
    }
  }
  if (patch.expected) {
    const { expected } = patch;
    return { ...expected, ...Object.fromEntries(Object.entries(left).filter(([field]) => field in expected)) };
  }
  return seen && buildTaskEditBase({ ...seen, ...left }, patch);
}
