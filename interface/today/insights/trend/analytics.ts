import type { LifeContext } from "@shared/common/life-context";
import type { CompletionAnalyticsResponse } from "@shared/productivity/analytics";
import { resolveErrorMessage } from "../../../base/error-messages";
import { onTasksDataChanged, type TasksChanged } from "../../../data/data-events";
import { useLifeContext } from "../../../data/life-context";
import { createResource, useResource } from "../../../data/resource";
import { useDay } from "../../home/day/providers";
import { type CompletionRange, type InsightsPeriod, resolveCompletionPeriodRange } from "../periods";

type AnalyticsKey = CompletionRange & { lifeContext: LifeContext };
type Completions = Pick<CompletionAnalyticsResponse, "buckets" | "totalCompleted">;

const completionAnalytics = createResource<AnalyticsKey, Completions, TasksChanged>({
  keyOf: ({ lifeContext, from, to }) => `${lifeContext}:${from}:${to}`,
  initial: { buckets: [], totalCompleted: 0 },
  // Old data is always shown first, and always reloaded.
  ages: { staleMs: 0, maxAgeMs: Number.POSITIVE_INFINITY },
  read: (key) => window.analytics.getCompletions({ ...key, bucket: "day", includeEvents: false, limit: 50 }),
  changedBy: onTasksDataChanged,
  concerns: (change, { lifeContext }) => !change.teamId && (change.lifeContext ?? lifeContext) === lifeContext,
  resolveError: (failure) => resolveErrorMessage(failure, "Could not load completion history"),
});

export function useCompletionAnalytics(period: InsightsPeriod) {
  const range = resolveCompletionPeriodRange(period, useDay().now);
  const { context: lifeContext } = useLifeContext();
  const { data, isLoading, error } = useResource(completionAnalytics, { lifeContext, ...range });
  return { range, data, isLoading, error };
}
