import type { LifeContext } from "@shared/common/life-context";
import type { CreateTaskRequest, Task, UpdateTaskRequest } from "@shared/productivity/tasks";
import { parseDayKey } from "../../kit/dates/days";
import { combineDueDate, splitDueDate } from "./due-dates";

/** A task that hasn't been created yet. */
export type TaskDraft = Partial<Task>;

/** A new task can't include a checklist, so it is created in two steps. */
export interface TaskCreatePayloads<Create = CreateTaskRequest> {
  createPayload: Create;
  followUpPatch: UpdateTaskRequest;
}

export const blankTaskDraft = (startDayKey: string): TaskDraft => ({
  title: "",
  description: "",
  categoryId: null,
  category: null,
  priority: "medium",
  status: "todo",
  assigneeId: null,
  startDate: parseDayKey(startDayKey).toISOString(),
  dueDate: null,
  estimateHours: null,
  tags: [],
  subtasks: [],
  comments: [],
  attachments: [],
});

/** Null means "no category". Undefined means that the draft doesn't specify one. */
export function resolveDraftCategoryId({ categoryId, category }: TaskDraft): string | null | undefined {
  if (categoryId !== undefined) {
    return categoryId;
  }
  return category === null ? null : category?.id;
}

export function applyCategoryToWritePayload(payload: { categoryId?: string | null }, categoryId: string): void {
  payload.categoryId = categoryId.trim() || null;
}

export function buildCreateTaskPayload(draft: TaskDraft, lifeContext: LifeContext): CreateTaskRequest {
  const { status = "todo", priority = "medium", tags = [], channelId, projectId } = draft;
  const title = draft.title?.trim();
  if (!title) {
    throw new Error("Task title is required");
  }
  const description = draft.description?.trim();
  const due = splitDueDate(draft.dueDate);
  const dueDate = combineDueDate(due.date, due.time);
  const categoryId = resolveDraftCategoryId(draft);
  return {
    title,
    lifeContext,
    status,
    ...(description && { description }),
    priority,
    ...(dueDate && { dueDate }),
    ...(tags.length > 0 && { tags }),
    ...(categoryId !== undefined && { categoryId }),
    ...(channelId !== undefined && { channelId }),
    ...(projectId && { projectId }),
  };
}

export function buildDraftV2Patch(draft: TaskDraft): UpdateTaskRequest {
  const { status, assigneeId, estimateHours, subtasks = [], channelId, projectId } = draft;
  const categoryId = resolveDraftCategoryId(draft);
  return {
    ...(status && { status }),
    ...(categoryId !== undefined && { categoryId }),
    ...(assigneeId && { assigneeId }),
    ...(Number.isFinite(estimateHours) && { estimateHours }),
    ...(subtasks.length > 0 && { subtasks }),
    ...(channelId !== undefined && { channelId }),
    ...(projectId !== undefined && { projectId }),
  };
}

/** The fields of a request that a copy gets from its draft, and those that it starts without. */
type DraftedField = "title" | "description" | "priority" | "status" | "categoryId" | "assigneeId" | "dueDate" | "tags";
type FreshField =
  | "lifeContext"
  | "teamId"
  | "startDate"
  | "milestone"
  | "reminderMinutesBefore"
  | "estimateHours"
  | "projectId"
  | "sprintId"
  | "channelId";

/** The copy is open again and has no comments, files or links. */
export function buildDuplicateTaskPayloads(task: Task, lifeContext: LifeContext): TaskCreatePayloads {
  const { title, description, category, priority, assigneeId, dueDate, tags } = task;
  const draft: TaskDraft = { title, description, category, priority, status: "todo", assigneeId, dueDate, tags };
  // Doesn't compile without a field that was added to tasks, unless it is listed above.
  const others: Required<Omit<CreateTaskRequest, DraftedField | FreshField>> = {};
  return {
    createPayload: { ...buildCreateTaskPayload(draft, lifeContext), ...others },
    followUpPatch: buildDraftV2Patch(draft),
  };
}
