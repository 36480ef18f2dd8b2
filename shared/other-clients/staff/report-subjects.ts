/*
 * Defines what staff see of a reported item, with one shape for each kind of item and one for
 * items that can no longer be shown. The shapes are joined into a union in which the literal in
 * kind decides which one applies. Readers should switch on kind first, since the other fields
 * differ from shape to shape.
 */
import { z } from "zod";
import { dateTime, id } from "../../common/fields";
import { contentReportSnapshotSchema } from "../../support/reports";
import { nullableText, staffPersonSchema } from "./common";

/**
 * Spread into the previews that must name a team. Both fields are required there, so an item
 * without a team cannot use this set.
 */
const team = { teamId: id, teamName: z.string() };
const note = { title: z.string(), bodyHtml: z.string(), owner: staffPersonSchema, updatedAt: dateTime };

export const staffReportSubjectProfilePreviewSchema = z.object({
  kind: z.literal("user_profile"),
  user: staffPersonSchema.extend({ bio: nullableText }),
});

/**
 * deletedAt may be set, so a deleted message can still arrive as this kind with its text, and not
 * only as "unavailable".
 */
export const staffReportSubjectMessagePreviewSchema = z.object({
  kind: z.literal("team_message"),
  text: z.string(),
  author: staffPersonSchema,
  ...team,
  channelId: id,
  channelName: z.string(),
  createdAt: dateTime,
  editedAt: dateTime.nullable(),
  deletedAt: dateTime.nullable(),
});

/**
 * The team and channel ids can be null here, unlike in a message preview, which is why the shared
 * team fields are not spread.
 */
export const staffReportSubjectAttachmentPreviewSchema = z.object({
  kind: z.literal("message_attachment"),
  attachmentId: id,
  name: z.string(),
  mimeType: z.string(),
  sizeBytes: z.int(),
  previewable: z.boolean(),
  parentMessageText: nullableText,
  teamId: id.nullable(),
  teamName: nullableText,
  channelId: id.nullable(),
  channelName: nullableText,
});

export const staffReportSubjectTeamNotePreviewSchema = z.object({
  kind: z.literal("team_note"),
  ...note,
  ...team,
  visibility: z.string(),
});

export const staffReportSubjectPersonalNotePreviewSchema = z.object({ kind: z.literal("personal_note"), ...note });

export const staffReportSubjectTaskCommentPreviewSchema = z.object({
  kind: z.literal("task_comment"),
  text: z.string(),
  author: staffPersonSchema,
  taskId: id,
  taskTitle: nullableText,
  createdAt: dateTime,
});

export const staffReportSubjectTeamPreviewSchema = z.object({ kind: z.literal("team"), ...team, createdAt: dateTime });

export const staffReportSubjectUnavailableReasonSchema = z.enum(["not_found", "deleted", "hard_deleted"]);

/** Shown if the reported item no longer exists: its content at the time of the report. */
export const staffReportSubjectUnavailablePreviewSchema = z.object({
  kind: z.literal("unavailable"),
  reason: staffReportSubjectUnavailableReasonSchema,
  snapshot: contentReportSnapshotSchema.nullable(),
});

/**
 * Only the member whose kind matches is checked, so errors refer to that shape alone, and an
 * unknown kind fails. A new preview needs its own literal and an entry in this list.
 */
export const staffReportSubjectPreviewSchema = z.discriminatedUnion("kind", [
  staffReportSubjectProfilePreviewSchema,
  staffReportSubjectMessagePreviewSchema,
  staffReportSubjectAttachmentPreviewSchema,
  staffReportSubjectTeamNotePreviewSchema,
  staffReportSubjectPersonalNotePreviewSchema,
  staffReportSubjectTaskCommentPreviewSchema,
  staffReportSubjectTeamPreviewSchema,
  staffReportSubjectUnavailablePreviewSchema,
]);
