import type { Task } from "@shared/productivity/tasks";
import type { TeamMember } from "@shared/teams/members";
import { provided } from "../../base/provided";
import type { TaskPanelInputs, TaskPatch } from "../store/context";

export interface TaskPanelConfirmRequest {
  title: string;
  message: string;
  confirmLabel: string;
  /** If it rejects, the confirmation stays open. */
  action: () => Promise<unknown>;
}

export interface TypedEntry {
  input: keyof TaskPanelInputs;
  text: string | undefined;
  /** The id of the list item that it became. */
  id?: string;
}

/** The data and functions that the sections of the task panel share. */
export interface TaskPanel {
  /** The task including changes that are still being sent. */
  task: Task;
  teamId: string | null;
  teamMembers: readonly TeamMember[];
  userId: string | undefined;
  canEdit: boolean;
  /**
   * Changes the task. Appears at once, and is undone with a toast if the service refuses it. `entry` is what the user
   * typed for it: it then comes back into its input. Never rejects.
   */
  patchTask: (patch: TaskPatch, entry?: TypedEntry) => Promise<void>;
  /** Like `patchTask`, but the caller handles errors. */
  writeTask: (patch: TaskPatch) => Promise<Task>;
  requestConfirm: (request: TaskPanelConfirmRequest) => void;
  /** Shows an error above the sections, or as a toast if the task isn't open any more. */
  setActionError: (message: string | null) => void;
}

export const [TaskPanelContext, useTaskPanel] = provided<TaskPanel>("useTaskPanel", "TaskDetailPanel");
