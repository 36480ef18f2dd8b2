/*
 * Defines how staff list, read and act on content reports. The list query narrows the queue and
 * the page returns summaries; the detail shape extends the summary, so both share the same basic
 * fields. The action requests differ mainly in whether a note is needed, and those that can
 * suspend also pass through the shared check on the suspension length.
 */
import { z } from "zod";
import { count, dateTime, id, text, trimmedText } from "../../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema, repeatedQueryList } from "../../common/paging";
import {
  contentReportContextSchema,
  contentReportReasonSchema,
  contentReportResolutionSchema,
  contentReportStatusSchema,
  contentReportSubjectTypeSchema,
} from "../../support/reports";
import { refineStaffSuspendDuration, staffSuspendDurationObjectSchema } from "./account-actions";
import { nullableText, STAFF_USERS_PAGE_SIZE, staffListSortDirectionSchema } from "./common";

export const staffReportSlaTierSchema = z.enum(["ok", "warning", "critical"]);
export const staffReportQueueFilterSchema = z.enum(["all", "mine", "unassigned"]);
/**
 * The stored statuses are spread in, so a new report status becomes a filter value without a
 * change here. "open" and "all" are added for filtering only; the reports themselves use
 * contentReportStatusSchema.
 */
export const staffReportListStatusFilterSchema = z.enum(["open", ...contentReportStatusSchema.options, "all"]);
export const staffReportListSortSchema = z.enum(["createdAt", "updatedAt"]);
export const staffReportBulkActionSchema = z.enum(["dismiss", "warn", "suspend"]);

export const STAFF_REPORT_USER_FILTER_MAX = 20;
export const staffReportUserIdsQuerySchema = repeatedQueryList(id, STAFF_REPORT_USER_FILTER_MAX);

/**
 * Without parameters the query asks for pending reports in all queues. The two user filters are
 * separate fields, each with its own limit.
 */
export const staffReportListQuerySchema = z.object({
  status: staffReportListStatusFilterSchema.default("pending"),
  queue: staffReportQueueFilterSchema.default("all"),
  reason: contentReportReasonSchema.optional(),
  subjectType: contentReportSubjectTypeSchema.optional(),
  reporterId: staffReportUserIdsQuerySchema,
  subjectUserId: staffReportUserIdsQuerySchema,
  sort: staffReportListSortSchema.optional(),
  dir: staffListSortDirectionSchema.optional(),
  ...offsetPageQuerySchema(STAFF_USERS_PAGE_SIZE).shape,
});

/**
 * ageHours may be a fraction but not negative. The age and slaTier are sent as separate values,
 * and the schema does not check one against the other.
 */
export const staffReportSummarySchema = z.object({
  id,
  status: contentReportStatusSchema,
  reason: contentReportReasonSchema,
  subjectType: contentReportSubjectTypeSchema,
  subjectId: id,
  subjectLabel: z.string(),
  reporterId: id,
  reporterUsername: z.string(),
  reporterDisplayName: nullableText,
  resolution: contentReportResolutionSchema.nullable(),
  createdAt: dateTime,
  updatedAt: dateTime,
  ageHours: z.number().min(0),
  slaTier: staffReportSlaTierSchema,
  assignedStaffId: id.nullable(),
  assignedStaffUsername: nullableText,
});

export const staffReportDetailSchema = staffReportSummarySchema.extend({
  details: nullableText,
  context: contentReportContextSchema.nullable(),
  staffNote: nullableText,
  reviewedByStaffId: id.nullable(),
  reviewedByStaffUsername: nullableText,
  reviewedAt: dateTime.nullable(),
  subjectUserId: id.nullable(),
  subjectUsername: nullableText,
  subjectDisplayName: nullableText,
});

export const staffReporterContextSchema = z.object({
  reportsSubmittedCount: count,
  reportsLast30d: count,
  /** From 0 to 1. */
  dismissedRate: z.number().min(0).max(1),
  recentReports: z.array(staffReportSummarySchema),
});

/**
 * The reporter's recent reports are summaries, not details, so the data does not nest a reporter
 * context inside another.
 */
export const staffReportDetailWithReporterSchema = staffReportDetailSchema.extend({
  reporterContext: staffReporterContextSchema,
});

export const staffReportPageSchema = z.object({
  reports: z.array(staffReportSummarySchema),
  ...offsetPageMetaSchema.shape,
});

/**
 * Two kinds of note: the optional one may be missing or empty, the other must be present and hold
 * at least one character.
 */
const optionalNote = text(0, 2000).optional();
const note = trimmedText(1, 2000);

export const staffReportOptionalNoteRequestSchema = z.object({ note: optionalNote });
export const staffReportNoteRequestSchema = z.object({ note });
/**
 * The fields are added before the duration check is applied, so the check wraps the finished
 * object. The note is required by its own field, so no extra rule is needed as in the bulk
 * request.
 */
export const staffReportSuspendRequestSchema = refineStaffSuspendDuration(
  staffSuspendDurationObjectSchema.extend({ note, suspendUserId: id.optional() }),
);
export const staffReportResponseSchema = z.object({ report: staffReportDetailSchema });

/**
 * The note is optional in the shape because a dismissal needs none; the rules for each action are
 * added below. Between 1 and 20 reports fit in one request.
 */
const bulkRequest = staffSuspendDurationObjectSchema.extend({
  reportIds: z.array(id).min(1).max(20),
  action: staffReportBulkActionSchema,
  note: optionalNote,
});

/**
 * A note of two spaces trims to an empty string, so it counts as missing for "warn" and "suspend";
 * the trim is only for the test and does not change the note. A failed rule does not stop the
 * next, so a custom suspension without note and hours gives both messages. The last argument
 * limits the duration check to "suspend", so a dismissal that still carries the "custom" preset
 * passes.
 */
export const staffReportBulkRequestSchema = refineStaffSuspendDuration(
  bulkRequest
    .refine(({ action, note: given }) => action !== "warn" || Boolean(given?.trim()), {
      path: ["note"],
      error: "A note is required when warning",
    })
    .refine(({ action, note: given }) => action !== "suspend" || Boolean(given?.trim()), {
      path: ["note"],
      error: "A note is required when suspending",
    }),
  ({ action }) => action === "suspend",
);
export const staffReportBulkResponseSchema = z.object({ reports: z.array(staffReportDetailSchema) });
