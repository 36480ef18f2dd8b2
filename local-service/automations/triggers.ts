/*
 * Decides whether a change to a task sets off a rule. fires compares the task before and after the
 * change, as the trigger's kind demands, and then applies the optional limits in its config.
 */
import { isDeepStrictEqual } from "node:util";
import {
  type AutomationTaskUpdatedField,
  type AutomationTrigger,
  TASK_UPDATED_FIELDS,
} from "@shared/company/automations/triggers";
import type { Task } from "@shared/productivity/tasks";

const TASK_KEYS = {
  title: "title",
  description: "description",
  status: "status",
  priority: "priority",
  dueDate: "dueDate",
  assignee: "assigneeId",
  tags: "tags",
  project: "projectId",
} as const satisfies Record<AutomationTaskUpdatedField, keyof Task>;

export const isSameText = (one: string, other: string): boolean => one.toLowerCase() === other.toLowerCase();

/**
 * A limit that isn't set accepts every value.
 */
const fits = <Value>(wanted: Value | undefined, value: Value) => wanted === undefined || wanted === value;

/** Whether a change of a task sets off the trigger. `before` is null for a new task. */
export function fires({ kind, config }: AutomationTrigger, before: Task | null, task: Task): boolean {
  // False for a new task, whatever its values. The deep comparison keeps an equal tag list in a
  // new array from counting as a change.
  const changed = (field: AutomationTaskUpdatedField) =>
    before !== null && !isDeepStrictEqual(before[TASK_KEYS[field]], task[TASK_KEYS[field]]);
  switch (kind) {
    case "task.created":
      return before === null;
    case "task.updated":
      return (config.fields ?? TASK_UPDATED_FIELDS).some(changed);
    case "task.status_changed":
      return changed("status") && fits(config.fromStatus, before?.status) && fits(config.toStatus, task.status);
    case "task.completed":
      // A task that is created as done doesn't count as completed.
      return changed("status") && task.status === "done";
    case "task.assigned":
      // Doesn't use `changed`, so a new task that already has an assignee counts as assigned.
      return (
        task.assigneeId !== null && task.assigneeId !== before?.assigneeId && fits(config.assigneeId, task.assigneeId)
      );
    case "task.unassigned":
      return changed("assignee") && task.assigneeId === null;
    case "task.priority_changed":
      return changed("priority") && fits(config.toPriority, task.priority);
    case "task.tag_added":
      // Looks for tags that weren't there before. Without a configured tag, each is compared with
      // itself, so any new one fits.
      return task.tags.some((tag) => !before?.tags.includes(tag) && isSameText(tag, config.tag ?? tag));
    default:
      return false;
  }
}
