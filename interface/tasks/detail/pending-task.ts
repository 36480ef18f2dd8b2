import type { Task, UpdateTaskRequest } from "@shared/productivity/tasks";
import { createPendingFields } from "../../kit/autosave/pending-fields";
import { steadyTaskKey } from "../store/task-ids";

/** A change whose fields have the same form in a request and in the task. */
export type TaskPatch = Partial<Pick<Task, keyof UpdateTaskRequest & keyof Task>>;

export const pendingTaskFields = createPendingFields<Task>(steadyTaskKey);
