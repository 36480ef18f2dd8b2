import { matchPath } from "react-router";

/** Every page that needs a signed-in user. Fixed segments take precedence over parameters, regardless of the order. */
export const AUTHENTICATED_ROUTE_PATTERNS = [
  "/home",
  "/home/tasks/:taskId?",
  "/home/calendar",
  "/home/insights",
  "/home/inbox",
  "/home/teams",
  "/home/teams/insights",
  "/home/teams/inbox",
  "/home/teams/discover",
  "/home/teams/:teamId",
  "/home/settings",
  "/home/habits",
  "/home/habits/:habitId",
  "/home/goals",
  "/home/goals/:goalId",
  "/home/routines",
  "/home/routines/:routineId",
  "/home/recurring-tasks",
  "/home/recurring-tasks/:recurringTaskId",
  "/home/projects",
  "/home/projects/:projectId",
  "/home/notes",
  "/home/planning/morning",
  "/home/planning/evening",
  "/home/planning/month",
  "/home/archive",
  "/home/templates",
  "/company/:rootTeamId",
  "/company/:rootTeamId/departments",
  "/company/:rootTeamId/departments/:departmentId",
  "/company/:rootTeamId/dashboards",
  "/company/:rootTeamId/reports",
  "/company/:rootTeamId/approvals/new",
  "/company/:rootTeamId/approvals/:requestId?",
  "/company/:rootTeamId/automations",
  "/company/:rootTeamId/automations/new",
  "/company/:rootTeamId/automations/:ruleId",
  "/company/:rootTeamId/templates",
  "/company/:rootTeamId/admin/:tab?",
] as const;

export type RoutePattern = (typeof AUTHENTICATED_ROUTE_PATTERNS)[number];

/** A render asks several times for the same page. */
let latest: { pathname: string; pattern: RoutePattern | undefined } | undefined;

export function findRoutePattern(pathname: string): RoutePattern | undefined {
  if (latest?.pathname !== pathname) {
    latest = { pathname, pattern: matchRoutePattern(pathname) };
  }
  return latest.pattern;
}

/** What precedes the first parameter. Comparing it is much faster than `matchPath`, which compiles every pattern anew. */
const BEGINNINGS = AUTHENTICATED_ROUTE_PATTERNS.map((path) => ({ path, beginning: path.replace(/\/:.*/, "") }));

function matchRoutePattern(pathname: string): RoutePattern | undefined {
  const matching = BEGINNINGS.filter(
    ({ path, beginning }) => pathname.startsWith(beginning) && matchPath({ path, caseSensitive: true }, pathname),
  ).map(({ path }) => path);
  // If two patterns match, prefer the one without a parameter at the end.
  return matching.find((path) => !/:[^/]+$/.test(path)) ?? matching[0];
}

export const matchesAuthenticatedRoute = (pathname: string): boolean => findRoutePattern(pathname) !== undefined;

/** The part after the company's id, or "" on the company's first page. Null outside a company. */
export const companyRouteRest = (pathname: string): string | null =>
  /^\/company\/[^/]+(.*?)\/*$/.exec(pathname)?.[1] ?? null;
