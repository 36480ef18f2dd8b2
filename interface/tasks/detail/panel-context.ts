import type { Task } from "@shared/productivity/tasks";
import type { TeamMember } from "@shared/teams/members";
import { provided } from "../../base/provided";
import type { TaskPatch } from "./pending-task";

export interface TaskPanelConfirmRequest {
  title: string;
  message: string;
  confirmLabel: string;
  /** Rejects when it fails: the question then stays open. */
  action: () => Promise<unknown>;
}

/** What every section of the panel works with. */
export interface TaskPanel {
  /** As stored, with the changes that are still on their way. */
  task: Task;
  teamId: string | null;
  teamMembers: readonly TeamMember[];
  userId: string | undefined;
  canEdit: boolean;
  /** Shows at once. A refusal takes it back and is told in a toast. */
  patchTask: (patch: TaskPatch) => void;
  /** The same, but a refusal is left to the caller. */
  writeTask: (patch: TaskPatch) => Promise<Task>;
  requestConfirm: (request: TaskPanelConfirmRequest) => void;
  /** The banner above the sections. */
  setActionError: (message: string | null) => void;
}

export const [TaskPanelContext, useTaskPanel] = provided<TaskPanel>("useTaskPanel", "TaskDetailPanel");
