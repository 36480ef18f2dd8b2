import { keysOf } from "../common/keys";
import type { TaskEditBase, UpdateTaskRequest } from "./tasks";

export const BASE_FIELDS = keysOf({
  title: true,
  description: true,
  status: true,
  priority: true,
  categoryId: true,
  assigneeId: true,
  startDate: true,
  dueDate: true,
  projectId: true,
  estimateHours: true,
} satisfies Record<keyof TaskEditBase, true>);

/** The previous values of the fields that an update changes. The service uses them to detect conflicts. */
export function buildTaskEditBase(seen: TaskEditBase, patch: UpdateTaskRequest): TaskEditBase | undefined {
  const changed = BASE_FIELDS.filter((field) => patch[field] !== undefined && patch[field] !== seen[field]);
  return changed.length > 0 ? Object.fromEntries(changed.map((field) => [field, seen[field]])) : undefined;
}

export function withTaskEditBase(seen: TaskEditBase | null | undefined, patch: UpdateTaskRequest): UpdateTaskRequest {
  const expected = seen && !patch.expected ? buildTaskEditBase(seen, patch) : undefined;
  return expected ? { ...patch, expected } : patch;
}
