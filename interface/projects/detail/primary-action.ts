import { msg } from "@shared/i18n/msg";
import type { ProjectView } from "@shared/links/routes";
import type { ProjectStatus } from "@shared/productivity/projects";

const ACTIONS = {
  complete: { kind: "complete", label: msg("Mark complete"), variant: "secondary", icon: "check" },
  reopen: { kind: "reopen", label: msg("Reopen"), variant: "secondary", icon: null },
  update: { kind: "update", label: msg("New update"), variant: "primary", icon: "plus" },
  task: { kind: "task", label: msg("Add task"), variant: "primary", icon: "plus" },
} as const;

interface PrimaryActionInput {
  view: ProjectView;
  status: ProjectStatus;
  readOnly: boolean;
  canPostUpdate: boolean;
  canAddTask: boolean;
  /** If true, the view itself shows a button. */
  updatesEmpty: boolean;
}

export function projectPrimaryAction(input: PrimaryActionInput) {
  const { view, status, readOnly, canPostUpdate, canAddTask, updatesEmpty } = input;
  if (readOnly) {
    return null;
  }
  switch (view) {
    case "overview":
      return status === "completed" ? ACTIONS.reopen : ACTIONS.complete;
    case "updates":
      return canPostUpdate && !updatesEmpty ? ACTIONS.update : null;
    default:
      return canAddTask ? ACTIONS.task : null;
  }
}
