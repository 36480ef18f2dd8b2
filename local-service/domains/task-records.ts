import { type TaskStatus, taskCategorySchema, taskSchema } from "@shared/productivity/tasks";
import { hasMinTeamRole } from "@shared/teams/roles";
import { mayChange, mayDelete } from "../access";
import { Records } from "../records";

export const tasks = new Records("tasks", taskSchema, {
  missing: "TASK_NOT_FOUND",
  event: "tasks.changed",
  sharingForbidden: "TASK_VISIBILITY_FORBIDDEN",
});

export const categories = new Records("task-categories", taskCategorySchema, {
  missing: "TASK_CATEGORY_NOT_FOUND",
  event: "categories.changed",
});

/** What a task's new status says of who finished it and when. */
export function completion(userId: string, before: TaskStatus, after = before) {
  if ((before === "done") === (after === "done")) {
    return {};
  }
  return after === "done"
    ? { completedAt: new Date().toISOString(), completedByUserId: userId }
    : { completedAt: null, completedByUserId: null };
}

/** A team's task that says nothing of its visibility is public. */
export const mayChangeTask: typeof mayChange = (row, userId, role) =>
  mayChange({ ...row, record: { ...row.record, visibility: row.record.visibility ?? "public" } }, userId, role);

/** What the whole team sees is no longer its creator's to delete. */
export const mayDeleteTask: typeof mayDelete = (row, userId, role) =>
  mayDelete(row, userId, role) &&
  (row.team === null || (row.record.visibility ?? "public") !== "public" || hasMinTeamRole(role, "admin"));
