/*
 * Describes the system health report for staff. Each check starts from one base with a status, an
 * optional message and an optional runbook, and then adds its own measurements. The response
 * gathers the checks under an overall status, which is sent as a value and not worked out from the
 * parts here.
 */
import { z } from "zod";
import { count, dateTime } from "../../common/fields";
import { desktopReleasePlatformSchema } from "../../update-policy";
import { nullableText } from "./common";

export const staffSystemHealthCheckStatusSchema = z.enum(["ok", "degraded", "error"]);

/** The instructions for solving the problem. */
const runbookSlug = z.string().optional();

export const staffSystemHealthCheckSchema = z.object({
  status: staffSystemHealthCheckStatusSchema,
  message: z.string().optional(),
  runbookSlug,
});

/**
 * latencyMs may be a fraction, and null stands for no measurement.
 */
export const staffSystemHealthDatabaseCheckSchema = staffSystemHealthCheckSchema.extend({
  latencyMs: z.number().min(0).nullable(),
});

export const staffSystemHealthProcessCheckSchema = staffSystemHealthCheckSchema.extend({
  uptimeSeconds: z.number().min(0),
  nodeVersion: z.string(),
});

export const staffSystemHealthSyncCheckSchema = staffSystemHealthCheckSchema.extend({ activeConnections: count });

export const staffSystemHealthAttachmentsCheckSchema = staffSystemHealthCheckSchema.extend({
  fileCount: count,
  totalBytes: count,
});

/**
 * Built on the attachments check, so each platform also has a file count and a size. A field added
 * to that check would become part of this one too.
 */
export const staffSystemHealthReleasePlatformCheckSchema = staffSystemHealthAttachmentsCheckSchema.extend({
  platform: desktopReleasePlatformSchema,
  manifestPresent: z.boolean(),
  version: nullableText,
});

/**
 * The series needs exactly 30 entries: 29 or 31 fail, so the sender has to fill empty places with
 * 0. This part has counts but no status of its own.
 */
export const staffSystemHealthApiErrorsSchema = z.object({
  last5Minutes: count,
  series: z.array(count).length(30),
  runbookSlug,
});

export const staffSystemHealthResponseSchema = z.object({
  generatedAt: dateTime,
  overallStatus: staffSystemHealthCheckStatusSchema,
  database: staffSystemHealthDatabaseCheckSchema,
  process: staffSystemHealthProcessCheckSchema,
  sync: staffSystemHealthSyncCheckSchema,
  attachments: staffSystemHealthAttachmentsCheckSchema,
  desktopReleases: z.object({
    status: staffSystemHealthCheckStatusSchema,
    platforms: z.array(staffSystemHealthReleasePlatformCheckSchema),
    runbookSlug,
  }),
  apiErrors: staffSystemHealthApiErrorsSchema,
});
