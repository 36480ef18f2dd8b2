import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { LOST_TEAM_CODES } from "@shared/teams/team-gone";
import { isRoleRefusal } from "../../core/teams/refusal";
import { forgetEntries, readEntries } from "../../data/entry-drafts";
import type { TaskPanelInputs } from "./context";
import { steadyTaskKey } from "./task-ids";

const INPUTS = ["subInput", "tagInput", "comInput"] as const;

export const draftKey = (taskId: string, input: keyof TaskPanelInputs) => `${input}:${steadyTaskKey(taskId)}`;

const GONE_CODES: readonly string[] = ["TASK_NOT_FOUND", ...LOST_TEAM_CODES];

/** The task or its team was deleted, or the user is no longer in its team. */
export const isTaskGone = (failure: unknown): boolean => GONE_CODES.includes(normalizeAuthIpcError(failure).code);

/** Whether a refused text has no field any more: the task is gone, or the user may no longer edit it. */
export const leavesNoField = (failure: unknown): boolean => isRoleRefusal(failure) || isTaskGone(failure);

export const readTaskDrafts = (taskId: string): string[] =>
  INPUTS.flatMap((input) => readEntries(draftKey(taskId, input)));

/**
 * For a deleted task. Its drafts have no field any more, but would still count as unsaved work on closing the window.
 */
export function forgetTaskDrafts(taskId: string): void {
  for (const input of INPUTS) {
    forgetEntries(draftKey(taskId, input));
  }
}
