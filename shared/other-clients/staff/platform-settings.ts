/*
 * Describes the data that staff exchange with the service about data retention: the settings,
 * changes to them, and the records of purge runs. One settings object is the base for the patch,
 * the settings response and the status response, so a changed limit takes effect in all of them at
 * once.
 */
import { z } from "zod";
import { carriesSomething, count, dateTime, id } from "../../common/fields";
import { nullableText } from "./common";

export const staffPlatformSettingsSchema = z.object({
  dataRetentionEnabled: z.boolean(),
  authTokenRetentionDays: count.max(365),
  staffAuditLogPurgeEnabled: z.boolean(),
  staffAuditLogRetentionDays: count.max(3650),
});

/**
 * The patch keeps the ranges of the full settings, so 366 for authTokenRetentionDays is refused
 * here too. partial() makes an empty object valid, and only the check after it turns that away.
 */
export const staffPlatformSettingsPatchSchema = staffPlatformSettingsSchema
  .partial()
  .refine(carriesSomething, { error: "At least one setting is required" });

export const staffPlatformSettingsResponseSchema = z.object({
  settings: staffPlatformSettingsSchema,
  /** Users who have staff rights because of the service's configuration. */
  env: z.object({ staffBootstrapUsernames: z.array(z.string()), staffMasterAdminUsernames: z.array(z.string()) }),
  updatedAt: dateTime.nullable(),
  updatedByStaffUsername: nullableText,
});

export const dataRetentionPurgeRunStatusSchema = z.enum(["success", "failed", "skipped"]);
export const dataRetentionPurgeRunTriggerSchema = z.enum(["cron", "manual"]);
export const dataRetentionPurgeRunSkippedReasonSchema = z.enum(["disabled", "lock_not_acquired"]);

/**
 * skippedReason and finishedAt have to be sent as null when there is no value; leaving the key out
 * fails. The total is a field of its own and is not compared with the single counts.
 */
export const dataRetentionPurgeRunSummarySchema = z.object({
  id,
  status: dataRetentionPurgeRunStatusSchema,
  trigger: dataRetentionPurgeRunTriggerSchema,
  skippedReason: dataRetentionPurgeRunSkippedReasonSchema.nullable(),
  startedAt: dateTime,
  finishedAt: dateTime.nullable(),
  refreshTokensDeleted: count,
  passwordResetTokensDeleted: count,
  emailVerificationTokensDeleted: count,
  emailChangeTokensDeleted: count,
  oauthStatesDeleted: count,
  webauthnLoginChallengesDeleted: count,
  staffAuditLogsDeleted: count,
  totalRowsDeleted: count,
  errorMessage: nullableText,
});

export const dataRetentionStatusResponseSchema = z.object({
  effectiveSettings: staffPlatformSettingsSchema,
  lastRun: dataRetentionPurgeRunSummarySchema.nullable(),
  recentRuns: z.array(dataRetentionPurgeRunSummarySchema),
  nextScheduledAt: dateTime,
  schedulerEnabled: z.boolean(),
});
