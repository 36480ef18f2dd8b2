import { keysOf } from "@shared/common/keys";
import { matchPath } from "react-router";
import { t } from "../../base/i18n";
import { parseWorkspaceDataScope } from "./scope";

export const NOT_FOUND_TITLE = "Page not found";

export type RouteTitleNames = Partial<Record<"teamName" | "companyName" | "departmentName", string | null>>;

/** A function if it depends on the address's query or on the name of what the page shows. */
type RouteTitle = string | ((names: RouteTitleNames, search: string) => string);

const inScope =
  (title: string): RouteTitle =>
  (_names, search) =>
    parseWorkspaceDataScope(new URLSearchParams(search).get("scope")) === "teams"
      ? `Team ${title.toLowerCase()}`
      : title;

const team: RouteTitle = ({ teamName }) => teamName ?? t("Team");

/**
 * Every page that needs a signed-in user, with its title, which stays English. Fixed segments take precedence over
 * parameters, regardless of the order.
 */
export const ROUTE_TITLES = {
  "/home": "Today",
  "/home/tasks/:taskId?": "Tasks",
  "/home/calendar": "Calendar",
  "/home/insights": inScope("Insights"),
  "/home/inbox": inScope("Inbox"),
  "/home/teams": "Teams",
  "/home/teams/insights": team,
  "/home/teams/inbox": team,
  "/home/teams/discover": "Discover",
  "/home/teams/:teamId": team,
  "/home/settings": "Settings",
  "/home/habits": "Habits",
  "/home/habits/:habitId": "Habits",
  "/home/goals": "Goals",
  "/home/goals/:goalId": "Goals",
  "/home/routines": "Routines",
  "/home/routines/:routineId": "Routines",
  "/home/recurring-tasks": "Recurring tasks",
  "/home/recurring-tasks/:recurringTaskId": "Recurring tasks",
  "/home/projects": "Projects",
  "/home/projects/:projectId": "Projects",
  "/home/notes": "Notes",
  "/home/planning/morning": "Plan your day",
  "/home/planning/evening": "Wrap up your day",
  "/home/planning/month": NOT_FOUND_TITLE,
  "/home/archive": "Archive",
  "/home/templates": "Templates",
  "/company/:rootTeamId": ({ companyName }) => companyName ?? t("Company"),
  "/company/:rootTeamId/departments": "Departments",
  "/company/:rootTeamId/departments/:departmentId": ({ departmentName }) => departmentName ?? t("Department"),
  "/company/:rootTeamId/dashboards": "Dashboards",
  "/company/:rootTeamId/reports": "Reports",
  "/company/:rootTeamId/approvals": "Approvals",
  "/company/:rootTeamId/approvals/new": "New request",
  "/company/:rootTeamId/approvals/:requestId": "Approval",
  "/company/:rootTeamId/automations": "Automations",
  "/company/:rootTeamId/automations/new": "New automation",
  "/company/:rootTeamId/automations/:ruleId": "Automation",
  "/company/:rootTeamId/templates": "Templates",
  "/company/:rootTeamId/admin/:tab?": "Company settings",
} as const satisfies Record<string, RouteTitle>;

export type RoutePattern = keyof typeof ROUTE_TITLES;

export const AUTHENTICATED_ROUTE_PATTERNS = keysOf(ROUTE_TITLES);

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
