/*
 * Describes the requests and replies for statistics about tasks: workload and project reports of a
 * team, completions counted in buckets, and a team's completion log. The reports take one of a few
 * fixed periods, while the other two take a start and an end, which `refineRange` compares with
 * each other. The analytics query also limits the length of its range; the log query does not.
 * Both of these answer with events and a cursor that can be null.
 */
import { z } from "zod";
import { DAY_MS } from "../common/durations";
import { count, dateTime, dayKey, id } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { limitQuerySchema } from "../common/paging";
import { booleanQueryDefaultFalseSchema } from "../common/query-flags";

export const analyticsPeriodSchema = z.enum(["7d", "30d", "90d", "all"]);
export type AnalyticsPeriod = z.infer<typeof analyticsPeriodSchema>;

/**
 * The short name allows the shorthand property `period` in the schemas below.
 */
const period = analyticsPeriodSchema;

export const teamWorkloadMemberSchema = z.object({
  userId: id,
  displayName: z.string(),
  open: count,
  overdue: count,
  completedInPeriod: count,
  assignedOpen: count,
});
export const teamWorkloadResponseSchema = z.object({ period, members: z.array(teamWorkloadMemberSchema) });

export const teamProjectReportItemSchema = z.object({
  projectId: id,
  title: z.string(),
  open: count,
  overdue: count,
  completedInPeriod: count,
  totalTasks: count,
});
export const teamProjectReportResponseSchema = z.object({ period, projects: z.array(teamProjectReportItemSchema) });

export const teamAnalyticsQuerySchema = z.object({ period: period.default("30d") });

export const completionBucketSchema = z.object({ date: dayKey, count });
export type CompletionBucket = z.infer<typeof completionBucketSchema>;

/** The title that the task had when it was completed. */
export const taskCompletionEventSchema = z.object({
  id,
  userId: id,
  taskId: id,
  taskTitleSnapshot: z.string(),
  projectId: id.nullable(),
  projectTitleSnapshot: z.string().nullable(),
  category: z.string().nullable(),
  lifeContext: lifeContextSchema,
  teamId: id.nullable(),
  completedByUserId: id.nullable(),
  assigneeId: id.nullable(),
  completedAt: dateTime,
  undoneAt: dateTime.nullable(),
  createdAt: dateTime,
});

export const completionAnalyticsResponseSchema = z.object({
  buckets: z.array(completionBucketSchema),
  totalCompleted: count,
  events: z.array(taskCompletionEventSchema),
  nextCursor: z.string().nullable(),
});
export type CompletionAnalyticsResponse = z.infer<typeof completionAnalyticsResponseSchema>;

const A_YEAR = { days: 366, message: "Date range cannot exceed 366 days" };

interface Range {
  from: string;
  to: string;
}

/** Returns only the first problem. */
function findRangeProblem({ from, to }: Range, longest?: typeof A_YEAR) {
  // Days without a time are read as midnight in UTC, so the span between two of them is not
  // shifted by daylight saving time.
  const span = Date.parse(to) - Date.parse(from);
  // This has to come first: comparisons with NaN are false, so the checks below would let an
  // unreadable date through. The problem is put on `from` even if `to` is the unreadable one.
  if (Number.isNaN(span)) {
    return { path: ["from"], message: "Invalid date range" };
  }
  // Equal dates give a span of 0 and pass, so a range may cover a single day.
  if (span < 0) {
    return { path: ["to"], message: "End date must be on or after start date" };
  }
  // In a leap year, one 1 January to the next is 366 days and passes, while one day more gives 367
  // and fails. Rounding up counts a day that has only begun. Without `longest`, a range of any
  // length passes.
  return longest && Math.ceil(span / DAY_MS) > longest.days ? { path: ["to"], message: longest.message } : null;
}

/**
 * Generic, so that the refined schema keeps the exact type of the one passed in.
 */
const refineRange = <Schema extends z.ZodType<Range>>(schema: Schema, longest?: typeof A_YEAR) =>
  schema.superRefine((range, context) => {
    const problem = findRangeProblem(range, longest);
    if (problem) {
      context.addIssue({ code: "custom", ...problem });
    }
  });

export const completionAnalyticsQuerySchema = refineRange(
  z.object({
    from: dayKey,
    to: dayKey,
    lifeContext: lifeContextSchema,
    teamId: id.optional(),
    bucket: z.enum(["day", "week"]).default("day"),
    includeEvents: booleanQueryDefaultFalseSchema,
    cursor: z.string().optional(),
    limit: limitQuerySchema(50, 100),
  }),
  A_YEAR,
);

export const teamCompletionLogEventSchema = z.object({
  id,
  taskId: id,
  taskTitleSnapshot: z.string(),
  completedByUserId: id,
  completedByDisplayName: z.string(),
  assigneeId: id.nullable(),
  assigneeDisplayName: z.string().nullable(),
  projectId: id.nullable(),
  projectTitleSnapshot: z.string().nullable(),
  completedAt: dateTime,
});

export const teamCompletionLogResponseSchema = z.object({
  events: z.array(teamCompletionLogEventSchema),
  nextCursor: z.string().nullable(),
});

/**
 * The ends are moments here, not days, so a range may begin and end within one day.
 */
export const teamCompletionLogQuerySchema = refineRange(
  z.object({ from: dateTime, to: dateTime, cursor: dateTime.optional(), limit: limitQuerySchema(50, 100) }),
);
