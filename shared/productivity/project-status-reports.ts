/*
 * Schemas for the status reports of a project: the stored report, a page of reports, and the
 * requests to list, create and change them. The health values come from the projects module, so a
 * report and its project use the same scale. Clients can set the texts, health, status and period;
 * the author, publication time and metrics appear only in the stored record.
 */
import { z } from "zod";
import { count, dateTime, id, text } from "../common/fields";
import { limitQuerySchema, nextCursorSchema, uuidCursorQuerySchema } from "../common/paging";
import { projectHealthSchema } from "./projects";

export const projectStatusReportStatusSchema = z.enum(["draft", "published"]);

export const STATUS_REPORT_MAX_LENGTH = 20_000;
export const statusReportTextSchema = text(0, STATUS_REPORT_MAX_LENGTH);

export const projectStatusReportMetricsSchema = z.object({
  openCount: count,
  completedCount: count,
  overdueCount: count,
});

/**
 * Stored texts are read without a length check. The limits apply to requests.
 */
export const projectStatusReportSchema = z.object({
  id,
  projectId: id,
  authorUserId: id,
  health: projectHealthSchema,
  summary: z.string(),
  accomplishments: z.string().nullable(),
  blockers: z.string().nullable(),
  nextSteps: z.string().nullable(),
  status: projectStatusReportStatusSchema,
  publishedAt: dateTime.nullable(),
  metricsSnapshot: projectStatusReportMetricsSchema.nullable(),
  periodStart: dateTime.nullable(),
  periodEnd: dateTime.nullable(),
  createdAt: dateTime,
  updatedAt: dateTime,
});
export type ProjectStatusReport = z.infer<typeof projectStatusReportSchema>;

export const projectStatusReportListResponseSchema = z.object({
  reports: z.array(projectStatusReportSchema),
  nextCursor: nextCursorSchema.optional(),
});

export const listProjectStatusReportsQuerySchema = z.object({
  cursor: uuidCursorQuerySchema,
  limit: limitQuerySchema(50, 100),
});

/**
 * The summary needs some text, while the other sections may be empty, null or left out. `status`
 * has no default here, so a missing one stays missing after parsing.
 */
export const createProjectStatusReportRequestSchema = z.object({
  health: projectHealthSchema,
  summary: text(1, STATUS_REPORT_MAX_LENGTH),
  accomplishments: statusReportTextSchema.nullish(),
  blockers: statusReportTextSchema.nullish(),
  nextSteps: statusReportTextSchema.nullish(),
  status: projectStatusReportStatusSchema.optional(),
  periodStart: dateTime.nullish(),
  periodEnd: dateTime.nullish(),
});

/**
 * Can be derived directly from the creation schema because no field there has a default that would
 * slip into a partial update.
 */
export const updateProjectStatusReportRequestSchema = createProjectStatusReportRequestSchema.partial();
