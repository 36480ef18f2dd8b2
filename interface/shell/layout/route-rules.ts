import { resolveWorkspaceScope, type WorkspaceScopeTint, workspaceScopeTint } from "../../app/routes/scope";

const PAGED_PATH_PREFIXES = [
  "/company",
  "/home/insights",
  "/home/habits",
  "/home/goals",
  "/home/routines",
  "/home/recurring-tasks",
  "/home/projects",
  "/home/planning",
  "/home/templates",
  "/home/archive",
  "/home/settings",
  "/home/inbox",
];
/** On these pages, the last part of the path only selects an item. */
const PATH_WITH_CHOICE = /^(\/home\/tasks|\/company\/[^/]+\/(?:admin|approvals(?!\/new$)))\/[^/]+$/;

export const resolveWorkspaceShellMode = (pathname: string, search = ""): WorkspaceScopeTint =>
  workspaceScopeTint(resolveWorkspaceScope(pathname, search));

export const isDashboardHomePath = (pathname: string): boolean => /^\/home\/?$/.test(pathname);
export const isDashboardInsightsPath = (pathname: string): boolean => /^\/home\/insights\/?$/.test(pathname);
export const isSettingsRoute = (pathname: string): boolean => pathname.includes("/settings");

export const isPagedRoute = (pathname: string): boolean =>
  isDashboardHomePath(pathname) || PAGED_PATH_PREFIXES.some((prefix) => pathname.startsWith(prefix));

/** The page is mounted anew when this key changes. Opening a task or request keeps the key, and with it the list. */
export const resolveDashboardErrorBoundaryKey = (pathname: string): string =>
  PATH_WITH_CHOICE.exec(pathname)?.[1] ?? pathname;

/** The parameters that replace the whole page. Others only choose a filter or an open task. */
const TAB_PARAMS = ["tab", "section", "channel", "project", "view", "panel", "settings"];

export function resolvePageWithTab(pathname: string, search: string): string {
  const params = new URLSearchParams(search);
  return [resolveDashboardErrorBoundaryKey(pathname), ...TAB_PARAMS.map((name) => params.get(name))].join(" ");
}

/** Describes the current page for the style sheets. */
export function resolvePageAreaVariants(pathname: string, mode: WorkspaceScopeTint): string[] {
  const variants = {
    tasks: /^\/home\/tasks(\/|$)/.test(pathname),
    teams: mode === "teams",
    inbox: pathname.includes("/inbox"),
    notes: pathname.includes("/notes") && mode !== "teams",
    settings: isSettingsRoute(pathname),
    paged: isPagedRoute(pathname),
  };
  return Object.entries(variants).flatMap(([variant, holds]) => (holds ? [variant] : []));
}
