import type { ComponentType } from "react";
import { matchPath } from "react-router";
import { type LazyPage, lazyPage } from "../../app/lazy-page";

export interface PageRoute {
  path: string;
  page: LazyPage;
}

/** For a page that isn't its module's default export. */
const named = <Name extends string>(load: () => Promise<Record<NoInfer<Name>, ComponentType>>, name: Name) =>
  lazyPage(async () => ({ default: (await load())[name] }));

const redirects = () => import("./redirects");
const detailRedirects = () => import("../../kit/library/links");
const placeholder = lazyPage(() => import("./placeholder-page"));

/** These two stay mounted once they were shown. */
export const homePage = placeholder;
export const insightsPage = placeholder;

/** Every page of the signed-in window. A literal segment wins over a parameter, whatever the order. */
export const PAGE_ROUTES: readonly PageRoute[] = [
  { path: "/home", page: homePage },
  { path: "/home/tasks/:taskId?", page: named(() => import("../../tasks/page/tasks-page"), "TasksPage") },
  { path: "/home/calendar", page: placeholder },
  { path: "/home/insights", page: insightsPage },
  { path: "/home/inbox", page: placeholder },
  { path: "/home/teams", page: placeholder },
  { path: "/home/teams/insights", page: named(redirects, "TeamsInsightsPage") },
  { path: "/home/teams/inbox", page: named(redirects, "TeamsInboxPage") },
  { path: "/home/teams/discover", page: placeholder },
  { path: "/home/teams/:teamId", page: lazyPage(() => import("../../teams/team-detail-page")) },
  { path: "/home/settings", page: placeholder },
  { path: "/home/habits", page: placeholder },
  { path: "/home/habits/:habitId", page: named(detailRedirects, "HabitDetailRedirect") },
  { path: "/home/goals", page: placeholder },
  { path: "/home/goals/:goalId", page: named(detailRedirects, "GoalDetailRedirect") },
  { path: "/home/routines", page: named(redirects, "RoutinesPage") },
  { path: "/home/routines/:routineId", page: named(detailRedirects, "RoutineDetailRedirect") },
  { path: "/home/recurring-tasks", page: placeholder },
  { path: "/home/recurring-tasks/:recurringTaskId", page: named(detailRedirects, "RecurringTaskDetailRedirect") },
  { path: "/home/projects", page: placeholder },
  { path: "/home/projects/:projectId", page: placeholder },
  { path: "/home/notes", page: placeholder },
  { path: "/home/planning/morning", page: placeholder },
  { path: "/home/planning/evening", page: placeholder },
  { path: "/home/planning/month", page: named(redirects, "PlanningMonthRedirect") },
  { path: "/home/archive", page: lazyPage(() => import("../../archive/archive-page")) },
  { path: "/home/templates", page: placeholder },
  { path: "/company/:rootTeamId", page: placeholder },
  { path: "/company/:rootTeamId/departments", page: placeholder },
  { path: "/company/:rootTeamId/departments/:departmentId", page: placeholder },
  { path: "/company/:rootTeamId/dashboards", page: placeholder },
  { path: "/company/:rootTeamId/reports", page: placeholder },
  { path: "/company/:rootTeamId/approvals", page: placeholder },
  { path: "/company/:rootTeamId/approvals/new", page: placeholder },
  { path: "/company/:rootTeamId/approvals/:requestId", page: placeholder },
  { path: "/company/:rootTeamId/automations", page: placeholder },
  { path: "/company/:rootTeamId/automations/new", page: placeholder },
  { path: "/company/:rootTeamId/automations/:ruleId", page: placeholder },
  { path: "/company/:rootTeamId/templates", page: placeholder },
  { path: "/company/:rootTeamId/admin", page: placeholder },
  { path: "/company/:rootTeamId/admin/:tab", page: placeholder },
];

export const AUTHENTICATED_ROUTE_PATTERNS: readonly string[] = PAGE_ROUTES.map(({ path }) => path);

export function findPage(pathname: string): LazyPage | undefined {
  const matching = PAGE_ROUTES.filter(({ path }) => matchPath({ path, caseSensitive: true }, pathname));
  // Where two match, they differ in the last segment.
  return (matching.find(({ path }) => !/:[^/]+$/.test(path)) ?? matching[0])?.page;
}

export const matchesAuthenticatedRoute = (pathname: string): boolean => findPage(pathname) !== undefined;

/** What follows the company's id, empty on its first page. Null outside of a company. */
export const companyRouteRest = (pathname: string): string | null =>
  /^\/company\/[^/]+(.*?)\/*$/.exec(pathname)?.[1] ?? null;
