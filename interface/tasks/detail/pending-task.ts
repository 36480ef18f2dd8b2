import type { Task, UpdateTaskRequest } from "@shared/productivity/tasks";
import { createPendingFields } from "../../kit/autosave/pending-fields";
import { steadyTaskKey } from "../store/task-ids";

/** A change that reads the same in a request and on the task. */
export type TaskPatch = Partial<Pick<Task, keyof UpdateTaskRequest & keyof Task>>;

export const pendingTaskFields = createPendingFields<Task>(steadyTaskKey);
