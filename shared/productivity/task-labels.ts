import { msg } from "../i18n/msg";
import type { TaskPriority, TaskStatus } from "./tasks";

export const TASK_STATUS_LABELS: Readonly<Record<TaskStatus, string>> = {
  todo: msg("To do"),
  inprogress: msg("In progress"),
  done: msg("Done"),
};

export const TASK_PRIORITY_LABELS: Readonly<Record<TaskPriority, string>> = {
  urgent: msg("Urgent"),
  high: msg("High"),
  medium: msg("Medium"),
  low: msg("Low"),
};

/** Older tasks and starter templates refer to built-in categories by these keys. */
export const LEGACY_CATEGORY_NAMES: ReadonlyMap<string, string> = new Map([
  ["pm", "Project Mgmt"],
  ["prod", "Productivity"],
  ["growth", "Personal Growth"],
]);
