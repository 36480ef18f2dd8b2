import { writeDraft } from "../../data/drafts";
import type { TaskPanelInputs } from "./context";
import { steadyTaskKey } from "./task-ids";

export const draftKey = (taskId: string, input: keyof TaskPanelInputs) => `${input}:${steadyTaskKey(taskId)}`;

/** For a task that is gone: no field will show them again, and leaving would ask about them for ever. */
export function forgetTaskDrafts(taskId: string): void {
  for (const input of ["subInput", "tagInput", "comInput"] as const) {
    writeDraft(draftKey(taskId, input), "");
  }
}
