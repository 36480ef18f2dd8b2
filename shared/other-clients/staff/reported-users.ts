/*
 * Covers the staff view that groups reports by the reported user, together with the note that
 * staff keep. The list query combines a report status filter with the common paging fields, and
 * the page returns one summary for each user beside the paging data.
 */
import { z } from "zod";
import { count, dateTime, id, text } from "../../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema } from "../../common/paging";
import { nullableText, STAFF_USERS_PAGE_SIZE } from "./common";
import { staffReportListStatusFilterSchema } from "./reports";

export const staffReportSubjectUsersQuerySchema = z.object({
  status: staffReportListStatusFilterSchema.default("open"),
  ...offsetPageQuerySchema(STAFF_USERS_PAGE_SIZE).shape,
});

/**
 * A summary stands for at least one open report: an openReportCount of 0 fails. topReasons takes
 * free strings, so it is not limited to the known report reasons.
 */
export const staffReportSubjectUserSummarySchema = z.object({
  subjectUserId: id,
  username: z.string(),
  displayName: nullableText,
  openReportCount: z.int().min(1),
  oldestOpenReportAt: dateTime,
  escalatedCount: count,
  topReasons: z.array(z.string()),
  latestReportId: id,
});

export const staffReportSubjectUsersPageSchema = z.object({
  users: z.array(staffReportSubjectUserSummarySchema),
  ...offsetPageMetaSchema.shape,
});

export const staffNoteSchema = z.object({
  note: nullableText,
  updatedAt: dateTime.nullable(),
  updatedByStaffId: id.nullable(),
  updatedByStaffUsername: nullableText,
});
export const staffNoteUpdateSchema = z.object({ note: text(0, 2000) });
export const staffTextAnswerSchema = z.object({ text: z.string() });
