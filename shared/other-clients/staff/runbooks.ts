/*
 * Describes the runbooks offered to staff: a list of summaries, and a single runbook with its text
 * as markdown.
 */
import { z } from "zod";
import { dateTime } from "../../common/fields";

export const runbookAudienceSchema = z.enum(["user", "staff"]);

const healthChecks = z.array(z.string()).default([]);

/**
 * The slug allows lowercase letters, digits and hyphens: "disk-full" passes, "Disk_full" and an
 * empty slug fail. A missing healthChecks or triggers becomes an empty list.
 */
export const staffRunbookSummarySchema = z.object({
  slug: z.string().regex(/^[a-z0-9-]+$/),
  title: z.string(),
  summary: z.string().optional(),
  audience: runbookAudienceSchema.optional(),
  healthChecks,
  triggers: z.array(z.string()).default([]),
  updatedAt: dateTime.optional(),
});

export const staffRunbookListResponseSchema = z.object({ runbooks: z.array(staffRunbookSummarySchema) });
export const staffRunbookDetailSchema = z.object({
  slug: z.string(),
  title: z.string(),
  markdown: z.string(),
  healthChecks,
});
