import type { Task } from "@shared/productivity/tasks";
import { resolveErrorMessage } from "../../app/error-messages";
import { t } from "../../app/i18n";
import { trackWrite } from "../../data/pending-writes";
import { taskCreatedToastMessage } from "../model/toast-messages";
import type { CreateTaskData, TaskWrites } from "./context";
import type { TaskStoreHost } from "./host";
import { commitTaskListChange } from "./list-caches";
import { addTask } from "./list-changes";
import { showPlaceholder } from "./pending-changes";
import { buildOptimisticTask } from "./placeholders";
import { isTeamScope } from "./scope";
import { withTaskSyncGuard } from "./sync-guard";
import { createTempTaskId, noteStoredTaskId } from "./task-ids";
import { enqueueTaskWrite, watchAccount } from "./write-queue";

export function createTaskCreation(
  host: TaskStoreHost,
  updateTask: TaskWrites["updateTask"],
): Pick<TaskWrites, "createTask" | "createTaskWithFollowUp"> {
  function createTask(data: CreateTaskData): Promise<Task> {
    const { scopeMeta, user, list, toast } = host();
    const { scope } = scopeMeta;
    const { lifeContext } = scope;
    const teamId = isTeamScope(scope) ? scope.teamId : null;
    const isSameAccount = watchAccount();
    const tempId = createTempTaskId();
    const takeAway = showPlaceholder(buildOptimisticTask(tempId, data, lifeContext, user?.id, teamId));

    const send = () =>
      teamId
        ? window.tasks.createForTeam(teamId, {
            visibility: "private",
            sharedWithUserIds: [],
            memberAccess: "view",
            editorUserIds: [],
            ...data,
          })
        : window.tasks.create({ ...data, lifeContext });

    // In the queue, so that what is done to the placeholder waits for the task.
    return withTaskSyncGuard(list.syncGuard, () =>
      enqueueTaskWrite(tempId, async () => {
        try {
          const task = await send();
          if (isSameAccount()) {
            noteStoredTaskId(tempId, task.id);
            commitTaskListChange(addTask(task));
          }
          return task;
        } catch (failure) {
          toast.error(resolveErrorMessage(failure, "Could not create task"));
          throw failure;
        } finally {
          takeAway();
        }
      }),
    );
  }

  const createWithFollowUp: TaskWrites["createTaskWithFollowUp"] = async (
    { createPayload, followUpPatch },
    message,
  ) => {
    const { toast } = host();
    let task = await createTask(createPayload);
    try {
      if (Object.keys(followUpPatch).length > 0) {
        task = await updateTask(task.id, followUpPatch);
      }
      toast.success(message ?? taskCreatedToastMessage(task.title));
    } catch {
      toast.error(t("Some details of the task could not be saved"));
    }
    return task;
  };

  return { createTask, createTaskWithFollowUp: (...request) => trackWrite(createWithFollowUp(...request)) };
}
