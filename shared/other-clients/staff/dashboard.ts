/*
 * Describes the single answer that fills the start page of the staff console: counters for
 * reports, users, audit and support tickets, trend series, and short lists of recent items. The
 * lists reuse the summary schemas of the pages for reports, tickets and audit, so a change there
 * also changes this answer. Everything arrives in one object with one `generatedAt`.
 */
import { z } from "zod";
import { count, dateTime, id } from "../../common/fields";
import { staffAuditEntrySchema } from "./audit";
import { nullableText } from "./common";
import { staffReportSummarySchema } from "./reports";
import { staffDashboardSupportTicketsMetricsSchema, staffSupportTicketSummarySchema } from "./support-tickets";

export const staffDashboardRecentSignupSchema = z.object({
  id,
  username: z.string(),
  displayName: nullableText,
  createdAt: dateTime,
});

/**
 * The arrays hold bare counts without dates. Their length isn't checked, so a chart shouldn't
 * assume 7 or 30 entries.
 */
export const staffDashboardTrendSeriesSchema = z.object({ days7: z.array(count), days30: z.array(count) });

/**
 * The lists may be empty, but every section has to be present.
 */
export const staffDashboardResponseSchema = z.object({
  generatedAt: dateTime,
  reports: z.object({
    open: count,
    escalated: count,
    pending: count,
    reviewing: count,
    closedLast7d: count,
    overSla48h: count,
  }),
  users: z.object({
    total: count,
    signupsLast7d: count,
    suspensionsLast7d: count,
    activeSuspended: count,
    staff: count,
  }),
  audit: z.object({ staffActionsToday: count }),
  trends: z.object({
    signups: staffDashboardTrendSeriesSchema,
    suspensions: staffDashboardTrendSeriesSchema,
    reportsClosed: staffDashboardTrendSeriesSchema,
  }),
  recentOpenReports: z.array(staffReportSummarySchema),
  supportTickets: staffDashboardSupportTicketsMetricsSchema,
  recentOpenSupportTickets: z.array(staffSupportTicketSummarySchema),
  recentAudit: z.array(staffAuditEntrySchema),
  recentSignups: z.array(staffDashboardRecentSignupSchema),
});
