import { forgetEntries, readEntries } from "../../data/entry-drafts";
import type { TaskPanelInputs } from "./context";
import { steadyTaskKey } from "./task-ids";

const INPUTS = ["subInput", "tagInput", "comInput"] as const;

export const draftKey = (taskId: string, input: keyof TaskPanelInputs) => `${input}:${steadyTaskKey(taskId)}`;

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
