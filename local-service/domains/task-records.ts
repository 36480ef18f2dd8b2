import type { ErrorCode } from "@shared/errors/codes";
import { type TaskStatus, taskCategorySchema, taskSchema } from "@shared/productivity/tasks";
import { hasMinTeamRole } from "@shared/teams/roles";
import { mayChange, mayDelete } from "../access";
import { without } from "../listing";
import { Records } from "../records";
import type { Caller } from "../routes";

export const tasks = new Records("tasks", taskSchema, {
  missing: "TASK_NOT_FOUND",
  event: "tasks.changed",
  sharingForbidden: "TASK_VISIBILITY_FORBIDDEN",
  filesOf: ({ attachments }) => attachments,
  isGranted: ({ taskIds, projectIds }, { id, projectId }) =>
    taskIds.includes(id) || projectIds.includes(projectId ?? ""),
});

export const categories = new Records("task-categories", taskCategorySchema, {
  missing: "TASK_CATEGORY_NOT_FOUND",
  event: "categories.changed",
});

/** Returns the fields that change when a task is completed or reopened. */
export function completion(userId: string, before: TaskStatus, after = before) {
  if ((before === "done") === (after === "done")) {
    return {};
  }
  return after === "done"
    ? { completedAt: new Date().toISOString(), completedByUserId: userId }
    : { completedAt: null, completedByUserId: null };
}

/** A team's task without a visibility counts as public, so that not every member may change it. */
export const mayChangeTask: typeof mayChange = (row, userId, role) =>
  mayChange({ ...row, record: { ...row.record, visibility: row.record.visibility ?? "public" } }, userId, role);

/** Once the whole team can see a task, its creator can no longer delete it, only admins can. */
export const mayDeleteTask: typeof mayDelete = (row, userId, role) =>
  mayDelete(row, userId, role) &&
  (row.team === null || (row.record.visibility ?? "public") !== "public" || hasMinTeamRole(role, "admin"));

export const unlinkFromTask =
  (field: "driveLinks" | "githubLinks" | "meetingLinks", missing: ErrorCode) =>
  (call: Caller & { path: { linkId: string } }) => {
    const row = tasks.reach(call, mayChangeTask);
    return tasks.change(call.service, row, {
      [field]: without<{ id: string }>(row.record[field], call.path.linkId, missing),
    });
  };
