import type { TaskPriority, TaskStatus } from "./tasks";

export const TASK_STATUS_LABELS: Readonly<Record<TaskStatus, string>> = {
  todo: "To do",
  inprogress: "In progress",
  done: "Done",
};

export const TASK_PRIORITY_LABELS: Readonly<Record<TaskPriority, string>> = {
  urgent: "Urgent",
  high: "High",
  medium: "Medium",
  low: "Low",
};

/** Older tasks and the starter templates name a built-in category by a key. */
export const LEGACY_CATEGORY_NAMES: ReadonlyMap<string, string> = new Map([
  ["pm", "Project Mgmt"],
  ["prod", "Productivity"],
  ["growth", "Personal Growth"],
]);
