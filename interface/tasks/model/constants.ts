import { TASK_PRIORITY_LABELS, TASK_STATUS_LABELS } from "@shared/productivity/task-labels";
import { TASK_PRIORITY_KEYS, TASK_STATUS_KEYS, type TaskPriority, type TaskStatus } from "@shared/productivity/tasks";

/** Used if there is no other colour. */
export const NEUTRAL_TASK_COLOR = "#94a3b8";

export const TASK_STATUSES: Readonly<Record<TaskStatus, { label: string; color: string; order: number }>> = {
  todo: { label: TASK_STATUS_LABELS.todo, color: NEUTRAL_TASK_COLOR, order: 0 },
  inprogress: { label: TASK_STATUS_LABELS.inprogress, color: "#0d9488", order: 1 },
  done: { label: TASK_STATUS_LABELS.done, color: "#16a34a", order: 2 },
};

export const TASK_PRIORITIES: Readonly<Record<TaskPriority, { label: string; color: string; rank: number }>> = {
  urgent: { label: TASK_PRIORITY_LABELS.urgent, color: "#e11d48", rank: 0 },
  high: { label: TASK_PRIORITY_LABELS.high, color: "#ea580c", rank: 1 },
  medium: { label: TASK_PRIORITY_LABELS.medium, color: "#d97706", rank: 2 },
  low: { label: TASK_PRIORITY_LABELS.low, color: "#64748b", rank: 3 },
};

export const isTaskStatus = (key: string): key is TaskStatus => Object.hasOwn(TASK_STATUSES, key);
export const isTaskPriority = (key: string): key is TaskPriority => Object.hasOwn(TASK_PRIORITIES, key);

/** The labels are translated where they are shown. */
export const TASK_STATUS_OPTIONS = TASK_STATUS_KEYS.map((value) => ({ value, ...TASK_STATUSES[value] }));
export const TASK_PRIORITY_OPTIONS = TASK_PRIORITY_KEYS.map((value) => ({ value, ...TASK_PRIORITIES[value] }));

export const TASKS_VIEWS = ["list", "board", "calendar", "table", "timeline", "gantt"] as const;
export type TaskView = (typeof TASKS_VIEWS)[number];
