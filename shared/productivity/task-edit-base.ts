import type { TaskEditBase, UpdateTaskRequest } from "./tasks";

export const BASE_FIELDS = [
  "title",
  "description",
  "status",
  "priority",
  "categoryId",
  "assigneeId",
  "startDate",
  "dueDate",
  "projectId",
  "estimateHours",
] as const satisfies (keyof TaskEditBase)[];

/** The previous values of the fields that an update changes. The service uses them to detect conflicts. */
export function buildTaskEditBase(seen: TaskEditBase, patch: UpdateTaskRequest): TaskEditBase | undefined {
  const changed = BASE_FIELDS.filter((field) => patch[field] !== undefined && patch[field] !== seen[field]);
  return changed.length > 0 ? Object.fromEntries(changed.map((field) => [field, seen[field]])) : undefined;
}

export function withTaskEditBase(seen: TaskEditBase | null | undefined, patch: UpdateTaskRequest): UpdateTaskRequest {
  const expected = seen && !patch.expected ? buildTaskEditBase(seen, patch) : undefined;
  return expected ? { ...patch, expected } : patch;
}
