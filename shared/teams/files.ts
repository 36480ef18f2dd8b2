import { z } from "zod";
import { count, dateTime, id, text, trimmedText, webAddress } from "../common/fields";
import { limitQuerySchema, nextCursorSchema, uuidCursorQuerySchema } from "../common/paging";
import { extensionFromFilename } from "../files/attachments";
import { msg } from "../i18n/msg";
import { buildTeamChannelMessageHref, teamTaskHref } from "../links/routes";
import { driveLinkKindSchema, driveLinkPlace } from "../productivity/task-links";

export const teamFileSourceSchema = z.enum(["library", "task", "message", "drive"]);
export type TeamFileSource = z.infer<typeof teamFileSourceSchema>;

export const teamFileDriveKindSchema = driveLinkKindSchema;
export type TeamFileDriveKind = z.infer<typeof teamFileDriveKindSchema>;

export const teamFileOriginLibrarySchema = z.object({ source: z.literal("library") });
export const teamFileOriginTaskSchema = z.object({ source: z.literal("task"), taskId: id, taskTitle: z.string() });
export const teamFileOriginMessageSchema = z.object({
  source: z.literal("message"),
  channelId: id,
  channelName: z.string(),
  messageId: id,
});
export const teamFileOriginDriveSchema = z.object({
  source: z.literal("drive"),
  kind: teamFileDriveKindSchema.default("google_drive"),
  externalId: z.string(),
  webViewLink: webAddress,
  linkedByUserId: id,
});

export const teamFileOriginSchema = z.discriminatedUnion("source", [
  teamFileOriginLibrarySchema,
  teamFileOriginTaskSchema,
  teamFileOriginMessageSchema,
  teamFileOriginDriveSchema,
]);
export type TeamFileOrigin = z.infer<typeof teamFileOriginSchema>;

export const teamFileListItemSchema = z.object({
  id,
  teamId: id,
  name: z.string(),
  sizeBytes: count,
  mimeType: z.string(),
  /** The address for opening the file in the cloud drive. Only for linked files. */
  url: webAddress,
  previewUrl: webAddress.nullable(),
  uploadedByUserId: id,
  uploadedByDisplayName: z.string(),
  createdAt: dateTime,
  canDelete: z.boolean(),
  origin: teamFileOriginSchema,
});
export type TeamFile = z.infer<typeof teamFileListItemSchema>;

export const teamFileListResponseSchema = z.object({
  files: z.array(teamFileListItemSchema),
  nextCursor: nextCursorSchema,
});
export type TeamFileListResponse = z.infer<typeof teamFileListResponseSchema>;

export const listTeamFilesQuerySchema = z.object({
  source: teamFileSourceSchema.optional(),
  driveKind: teamFileDriveKindSchema.optional(),
  q: text(0, 200).optional(),
  cursor: uuidCursorQuerySchema,
  limit: limitQuerySchema(50, 100),
});
export type TeamFileListQuery = z.input<typeof listTeamFilesQuerySchema>;

export function buildListTeamFilesQueryString({ source, driveKind, q, cursor, limit }: TeamFileListQuery): string {
  const fields = Object.entries({ source, driveKind, q: q?.trim(), cursor, limit: limit?.toString() });
  const given = fields.flatMap<[string, string]>(([name, value]) => (value ? [[name, value]] : []));
  return given.length > 0 ? `?${new URLSearchParams(given)}` : "";
}

export const updateTeamFileBodySchema = z.object({ name: trimmedText(1, 255) });
export type UpdateTeamFileBody = z.input<typeof updateTeamFileBodySchema>;

/** The task or message that the file is attached to. Null for other files. */
export function buildTeamFileSourceHref(teamId: string, { origin }: Pick<TeamFile, "origin">): string | null {
  switch (origin.source) {
    case "task":
      return teamTaskHref(teamId, origin.taskId);
    case "message":
      return buildTeamChannelMessageHref(teamId, origin.channelId, origin.messageId);
    default:
      return null;
  }
}

export const isDriveTeamFile = ({ origin }: Pick<TeamFile, "origin">): boolean => origin.source === "drive";

/** Files of tasks and messages can only be deleted there. */
export const canDeleteTeamFileFromLibrary = ({ canDelete, origin }: Pick<TeamFile, "canDelete" | "origin">): boolean =>
  canDelete && (origin.source === "library" || origin.source === "drive");

/** Linked files can't be renamed, because their names come from the cloud drive. */
export const canRenameTeamFileFromLibrary = ({ canDelete, origin }: Pick<TeamFile, "canDelete" | "origin">): boolean =>
  canDelete && origin.source === "library";

export const TEAM_FILE_RENAME_EXTENSION_WARNING = msg(
  "Changing the file extension can keep the file from opening in the right app.",
);

export const didTeamFileRenameChangeExtension = (before: string, after: string): boolean =>
  extensionFromFilename(before) !== extensionFromFilename(after);

const SOURCE_LABELS: Readonly<Record<TeamFileSource, string>> = {
  library: msg("Library"),
  task: msg("Task"),
  message: msg("Message"),
  drive: msg("Cloud file"),
};

export const teamFileSourceLabel = (source: TeamFileSource): string => SOURCE_LABELS[source];

export const teamFileDriveLabel = ({ origin }: Pick<TeamFile, "origin">): string | null =>
  origin.source === "drive" ? driveLinkPlace(origin) : null;
