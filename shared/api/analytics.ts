import {
  completionAnalyticsQuerySchema,
  completionAnalyticsResponseSchema,
  teamAnalyticsQuerySchema,
  teamCompletionLogQuerySchema,
  teamCompletionLogResponseSchema,
  teamProjectReportResponseSchema,
  teamWorkloadResponseSchema,
} from "../productivity/analytics";
import { domain, op } from "./operation";

export const analyticsApi = domain("analytics", {
  getCompletions: op("GET /analytics/completions", {
    query: completionAnalyticsQuerySchema,
    answer: completionAnalyticsResponseSchema,
  }),
  getTeamWorkload: op("GET /teams/:teamId/analytics/workload", {
    query: teamAnalyticsQuerySchema,
    answer: teamWorkloadResponseSchema,
  }),
  getTeamProjectReport: op("GET /teams/:teamId/analytics/projects", {
    query: teamAnalyticsQuerySchema,
    answer: teamProjectReportResponseSchema,
  }),
  getTeamCompletions: op("GET /teams/:teamId/analytics/completions", {
    query: teamCompletionLogQuerySchema,
    answer: teamCompletionLogResponseSchema,
  }),
});
