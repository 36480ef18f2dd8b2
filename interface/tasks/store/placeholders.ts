import type { UserProfile } from "@shared/account/profile";
import type { LifeContext } from "@shared/common/life-context";
import { resolveUploadFileMimeType, type UploadFile } from "@shared/files/upload-rules";
import { createClientId } from "@shared/productivity/client-id";
import type { Task, TaskComment } from "@shared/productivity/tasks";
import { resolveUserPrimaryLabel } from "@shared/teams/people";
import type { CreateTaskData } from "./context";

const UNKNOWN_OWNER_ID = "00000000-0000-4000-8000-000000000000";
const UNKNOWN_AUTHOR_ID = "00000000-0000-4000-8000-000000000001";

export const TEMP_ATTACHMENT_ID_PREFIX = "temp-attachment-";
export const TEMP_COMMENT_ID_PREFIX = "temp-comment-";

export function buildOptimisticTask(
  tempId: string,
  data: CreateTaskData,
  lifeContext: LifeContext,
  userId: string | undefined,
  teamId: string | null,
): Task {
  const now = new Date().toISOString();
  return {
    id: tempId,
    userId: userId ?? UNKNOWN_OWNER_ID,
    teamId,
    lifeContext,
    title: data.title,
    description: data.description ?? null,
    status: data.status ?? "todo",
    priority: data.priority ?? "medium",
    categoryId: data.categoryId ?? null,
    category: null,
    sprintId: data.sprintId ?? null,
    assigneeId: data.assigneeId ?? null,
    startDate: data.startDate ?? null,
    dueDate: data.dueDate ?? null,
    reminderMinutesBefore: data.reminderMinutesBefore ?? null,
    estimateHours: data.estimateHours ?? null,
    projectId: data.projectId ?? null,
    channelId: data.channelId ?? null,
    tags: data.tags ?? [],
    milestone: data.milestone ?? false,
    recurringTaskId: null,
    completedByUserId: null,
    completedAt: null,
    archivedAt: null,
    driveLinks: [],
    githubLinks: [],
    slackLinks: [],
    meetingLinks: [],
    figmaLinks: [],
    subtasks: [],
    comments: [],
    attachments: [],
    visibility: data.visibility ?? "private",
    sharedWithUserIds: data.sharedWithUserIds ?? [],
    editorUserIds: [],
    position: 0,
    memberAccess: "view",
    createdAt: now,
    updatedAt: now,
  };
}

export const buildOptimisticComment = (text: string, user: UserProfile | null): TaskComment => ({
  id: TEMP_COMMENT_ID_PREFIX + createClientId(),
  authorId: user?.id ?? UNKNOWN_AUTHOR_ID,
  authorName: user ? resolveUserPrimaryLabel(user.displayName, user.username) : "You",
  text,
  mentions: [],
  createdAt: new Date().toISOString(),
});

export function buildOptimisticAttachment(file: UploadFile): Task["attachments"][number] {
  const id = TEMP_ATTACHMENT_ID_PREFIX + createClientId();
  return {
    id,
    name: file.name,
    sizeBytes: file.size,
    mimeType: resolveUploadFileMimeType(file),
    url: `https://upload.invalid/pending/${id}`,
  };
}
