import { canManageChannels, hasMinTeamRole, isTeamGuest, type TeamRole } from "@shared/teams/roles";

const TEAM_DETAIL_TABS = ["overview", "work", "messages", "voice", "members", "roles", "channels"] as const;
export type TeamDetailTab = (typeof TEAM_DETAIL_TABS)[number];

const TEAM_WORK_SECTIONS = [
  "tasks",
  "habits",
  "goals",
  "routines",
  "recurring",
  "projects",
  "notes",
  "files",
  "templates",
] as const;
export type TeamWorkSection = (typeof TEAM_WORK_SECTIONS)[number];

/** Old names that may still occur in links. */
export const FORMER_TABS: ReadonlyMap<string | null | undefined, TeamDetailTab> = new Map([
  ["invites", "members"],
  ["tasks", "work"],
]);

const FILL_TABS: readonly TeamDetailTab[] = ["messages", "voice", "work"];

export const parseTeamDetailTab = (raw: string | null | undefined): TeamDetailTab =>
  FORMER_TABS.get(raw) ?? TEAM_DETAIL_TABS.find((tab) => tab === raw) ?? "overview";

export const parseTeamWorkSection = (raw: string | null | undefined): TeamWorkSection =>
  TEAM_WORK_SECTIONS.find((section) => section === raw) ?? "tasks";

export const teamDetailTabBodyMode = (tab: TeamDetailTab): "fill" | "scroll" =>
  FILL_TABS.includes(tab) ? "fill" : "scroll";

export function visibleTeamDetailTabs(callerRole: TeamRole | null | undefined): TeamDetailTab[] {
  if (!callerRole) {
    return [];
  }
  const tabs: TeamDetailTab[] = ["overview", "work", "messages"];
  if (!isTeamGuest(callerRole)) {
    tabs.push("voice", "members");
  }
  if (canManageChannels(callerRole)) {
    tabs.push("channels");
  }
  if (hasMinTeamRole(callerRole, "admin")) {
    tabs.push("roles");
  }
  return tabs;
}
