/**
 * The workspace that an address belongs to. The ids are null where the address names none, as in the inbox of all
 * teams.
 */
export type WorkspaceScope =
  | { kind: "personal"; teamId: null; companyRootId: null }
  | { kind: "team"; teamId: string | null; companyRootId: null }
  | { kind: "company"; teamId: null; companyRootId: string | null };

export type WorkspaceDataScope = "you" | "teams";
export type WorkspaceScopeTint = WorkspaceDataScope | "company";

/** Always the same object, so that another personal page doesn't redraw what only depends on the workspace. */
const PERSONAL: WorkspaceScope = { kind: "personal", teamId: null, companyRootId: null };

const INBOX = "/home/inbox";
const INSIGHTS = "/home/insights";
const TEAM_PAGE = /^\/home\/teams\/(?!(?:inbox|insights|discover)$)([^/]+)$/;
const TINTS = { personal: "you", team: "teams", company: "company" } as const;

export const withoutTrailingSlashes = (pathname: string): string => pathname.replace(/\/+$/, "") || "/home";

export function resolveWorkspaceScope(pathname: string, search = ""): WorkspaceScope {
  const path = withoutTrailingSlashes(pathname);
  if (path.startsWith("/company")) {
    return { kind: "company", teamId: null, companyRootId: path.split("/")[2] || null };
  }
  const pageOfTeam = TEAM_PAGE.exec(path)?.[1];
  if (pageOfTeam) {
    return { kind: "team", teamId: pageOfTeam, companyRootId: null };
  }
  const query = new URLSearchParams(search);
  const companyRootId = query.get("company");
  if (path === INBOX && companyRootId) {
    return { kind: "company", teamId: null, companyRootId };
  }
  const teamId = query.get("team") || null;
  return parseWorkspaceDataScope(query.get("scope")) === "teams" && (teamId || path === INBOX)
    ? { kind: "team", teamId, companyRootId: null }
    : PERSONAL;
}

export const workspaceScopeTint = (scope: WorkspaceScope): WorkspaceScopeTint => TINTS[scope.kind];

export const parseWorkspaceDataScope = (value: string | null | undefined): WorkspaceDataScope =>
  value === "teams" ? "teams" : "you";

const inDataScope = (path: string, scope: WorkspaceDataScope) => (scope === "teams" ? `${path}?scope=teams` : path);

export const inboxHref = (scope: WorkspaceDataScope = "you"): string => inDataScope(INBOX, scope);
export const insightsHref = (scope: WorkspaceDataScope = "you"): string => inDataScope(INSIGHTS, scope);

const inTeamScope = (path: string, { kind, teamId }: WorkspaceScope) =>
  inDataScope(path, kind === "team" ? "teams" : "you") + (teamId ? `&team=${encodeURIComponent(teamId)}` : "");

export const scopedInboxHref = (scope: WorkspaceScope): string =>
  scope.companyRootId ? `${INBOX}?company=${encodeURIComponent(scope.companyRootId)}` : inTeamScope(INBOX, scope);

export const scopedInsightsHref = (scope: WorkspaceScope): string => inTeamScope(INSIGHTS, scope);

export { teamHref as teamScopeHref } from "@shared/links/routes";
