import { writeDraft } from "../../data/drafts";
import type { TaskPanelInputs } from "./context";
import { steadyTaskKey } from "./task-ids";

export const draftKey = (taskId: string, input: keyof TaskPanelInputs) => `${input}:${steadyTaskKey(taskId)}`;

/**
 * For a deleted task. Its drafts have no field any more, but would still count as unsaved work on closing the window.
 */
export function forgetTaskDrafts(taskId: string): void {
  for (const input of ["subInput", "tagInput", "comInput"] as const) {
    writeDraft(draftKey(taskId, input), "");
  }
}
