import { z } from "zod";
import { cutText } from "../common/cut-text";
import { dateTime, id, text, webAddress } from "../common/fields";
import { limitQuerySchema, nextCursorSchema, uuidCursorQuerySchema } from "../common/paging";
import { msg } from "../i18n/msg";

export const contentReportSubjectTypeSchema = z.enum([
  "user_profile",
  "team_message",
  "team_note",
  "personal_note",
  "task_comment",
  "team",
  "message_attachment",
]);
export type ContentReportSubjectType = z.infer<typeof contentReportSubjectTypeSchema>;

export const contentReportReasonSchema = z.enum([
  "inappropriate_image",
  "inappropriate_username",
  "inappropriate_display_name",
  "harassment",
  "hate_speech",
  "spam",
  "impersonation",
  "violence",
  "other",
]);
export type ContentReportReason = z.infer<typeof contentReportReasonSchema>;

export const contentReportStatusSchema = z.enum(["pending", "reviewing", "escalated", "action_taken", "dismissed"]);
export type ContentReportStatus = z.infer<typeof contentReportStatusSchema>;

export const contentReportResolutionSchema = z.enum(["dismissed", "warned", "suspended", "escalated"]);
export type ContentReportResolution = z.infer<typeof contentReportResolutionSchema>;

const CONTENT_PREVIEW_MAX = 280;
export const CONTENT_REPORT_DETAILS_MAX = 1000;

/** The content at the time of the report, in case it is deleted later. */
export const contentReportSnapshotSchema = z
  .object({
    username: text(0, 100),
    avatarUrl: webAddress.nullable(),
    displayLabel: text(0, 200),
    contentPreview: text(0, CONTENT_PREVIEW_MAX),
  })
  .partial();
export type ContentReportSnapshot = z.infer<typeof contentReportSnapshotSchema>;

export const contentReportContextSchema = z.object({
  teamId: id.nullish(),
  channelId: id.nullish(),
  messageId: id.nullish(),
  noteId: id.nullish(),
  attachmentId: id.nullish(),
  snapshot: contentReportSnapshotSchema.optional(),
});
export type ContentReportContext = z.infer<typeof contentReportContextSchema>;

export const createContentReportRequestSchema = z
  .object({
    subjectType: contentReportSubjectTypeSchema,
    subjectId: id,
    reason: contentReportReasonSchema,
    details: text(0, CONTENT_REPORT_DETAILS_MAX).optional(),
    context: contentReportContextSchema.optional(),
  })
  .refine(({ reason, details }) => reason !== "other" || Boolean(details?.trim()), {
    path: ["details"],
    error: msg("Details are required when reason is other"),
  });
export type CreateContentReportRequest = z.input<typeof createContentReportRequestSchema>;

export const contentReportSchema = z.object({
  id,
  subjectType: contentReportSubjectTypeSchema,
  subjectId: id,
  reason: contentReportReasonSchema,
  status: contentReportStatusSchema,
  subjectLabel: z.string(),
  createdAt: dateTime,
  updatedAt: dateTime,
});
export type ContentReport = z.infer<typeof contentReportSchema>;

export const listContentReportsQuerySchema = z.object({
  cursor: uuidCursorQuerySchema,
  limit: limitQuerySchema(20, 50),
});

export const contentReportListResponseSchema = z.object({
  reports: z.array(contentReportSchema),
  nextCursor: nextCursorSchema,
});

/** The item that the user is about to report. */
export interface ContentReportDraft {
  subjectType: ContentReportSubjectType;
  subjectId: string;
  reason?: ContentReportReason;
  context?: ContentReportContext;
}

export const buildContentReportRequest = (
  { subjectType, subjectId, context }: ContentReportDraft,
  reason: ContentReportReason,
  details?: string,
): CreateContentReportRequest => ({
  subjectType,
  subjectId,
  reason,
  ...(details?.trim() && { details }),
  ...(context && { context }),
});

export const truncateContentPreview = (message: string): string => cutText(message.trim(), CONTENT_PREVIEW_MAX);

export const defaultReasonForSubjectType = (subjectType: ContentReportSubjectType): ContentReportReason =>
  DEFAULT_REASONS[subjectType];

const DEFAULT_REASONS: Readonly<Record<ContentReportSubjectType, ContentReportReason>> = {
  user_profile: "harassment",
  team_message: "harassment",
  team_note: "spam",
  personal_note: "spam",
  task_comment: "harassment",
  team: "spam",
  message_attachment: "inappropriate_image",
};

export const CONTENT_REPORT_SUBJECT_TYPE_LABELS: Readonly<Record<ContentReportSubjectType, string>> = {
  user_profile: msg("User"),
  team_message: msg("Message"),
  team_note: msg("Team note"),
  personal_note: msg("Note"),
  task_comment: msg("Comment"),
  team: msg("Team"),
  message_attachment: msg("Attachment"),
};

export const CONTENT_REPORT_REASON_LABELS: Readonly<Record<ContentReportReason, string>> = {
  inappropriate_image: msg("Inappropriate image"),
  inappropriate_username: msg("Inappropriate username"),
  inappropriate_display_name: msg("Inappropriate display name"),
  harassment: msg("Harassment"),
  hate_speech: msg("Hate speech"),
  spam: msg("Spam"),
  impersonation: msg("Impersonation"),
  violence: msg("Violence"),
  other: msg("Other"),
};

const STATUS_LABELS: Readonly<Record<ContentReportStatus, string>> = {
  pending: "Pending",
  reviewing: "In review",
  escalated: "Escalated",
  action_taken: "Action taken",
  dismissed: "Dismissed",
};

export const formatContentReportStatusLabel = (status: ContentReportStatus): string => STATUS_LABELS[status];
