/*
 * Describes the backup page of the staff console: its status report, and the requests to restore
 * an archive or return to the live database. The status brings archives, storage, pending work and
 * commands together in one answer. Both requests repeat a username as confirmation, and the
 * restore answer builds on the answer of a plain backup trigger.
 */
import { z } from "zod";
import { count, dateTime, text } from "../../common/fields";
import { nullableText } from "./common";
import { staffStorageInventorySchema } from "./storage";

export const staffBackupArchiveSchema = z.object({ filename: z.string(), sizeBytes: count, createdAt: dateTime });
export const staffBackupArchiveGroupSchema = z.object({
  archives: z.array(staffBackupArchiveSchema),
  totalBytes: count,
});

/** Commands that the console shows, for staff to run on the server. */
export const staffBackupCommandsSchema = z.object({
  runNow: z.string(),
  installCron: z.string(),
  status: z.string(),
  stopApi: z.string(),
  startStack: z.string(),
});

export const staffDatabaseModeSchema = z.enum(["live", "restore_queued", "restore_in_progress"]);

/**
 * The archive names and `lastSuccessAt` may be null, but their keys must be present. The staleness
 * limit is at least one hour, so zero can't stand for "no limit".
 */
export const staffBackupStatusResponseSchema = z.object({
  generatedAt: dateTime,
  backupRoot: z.string(),
  databaseMode: staffDatabaseModeSchema,
  activePostgresArchive: nullableText,
  latestPostgresArchive: nullableText,
  onCurrentLive: z.boolean(),
  lastSuccessAt: dateTime.nullable(),
  stale: z.boolean(),
  staleAfterHours: z.int().min(1),
  pendingTrigger: z.boolean(),
  pendingRestore: z.boolean(),
  triggerSupported: z.boolean(),
  restoreTriggerSupported: z.boolean(),
  s3Configured: z.boolean(),
  skipDesktopReleases: z.boolean(),
  postgres: staffBackupArchiveGroupSchema,
  volumes: staffBackupArchiveGroupSchema,
  storage: staffStorageInventorySchema,
  logTail: z.array(z.string()),
  commands: staffBackupCommandsSchema,
});

export const staffBackupTriggerResponseSchema = z.object({ queuedAt: dateTime, message: z.string() });

/**
 * Checks only the length. Comparing the name with the right account is up to the code that
 * receives the request.
 */
const usernameConfirm = text(1, 64);

/**
 * At least one character must stand between "base-" and ".tar.gz", so "base-2026-03-12.tar.gz"
 * passes and "base-.tar.gz" doesn't. Line breaks are excluded as well.
 */
export const staffBackupRestoreRequestSchema = z.object({
  /** The name of a file in the backup folder. Slashes are rejected, because they could lead to other folders. */
  postgresArchive: z.string().regex(/^base-[^/\\\r\n]+\.tar\.gz$/),
  usernameConfirm,
});

export const staffBackupRestoreResponseSchema = staffBackupTriggerResponseSchema.extend({
  postgresArchive: z.string(),
  databaseMode: staffDatabaseModeSchema,
  restoreCommand: z.string(),
});

export const staffBackupReturnToLiveRequestSchema = z.object({ usernameConfirm });
export const staffBackupReturnToLiveActionSchema = z.enum([
  "cancelled_restore",
  "marked_online",
  "queued_latest_restore",
]);
/**
 * The schema doesn't tie the two optional fields to an action, so a reader must check for them
 * even after "queued_latest_restore".
 */
export const staffBackupReturnToLiveResponseSchema = z.object({
  action: staffBackupReturnToLiveActionSchema,
  message: z.string(),
  queuedAt: dateTime.optional(),
  postgresArchive: z.string().optional(),
});
