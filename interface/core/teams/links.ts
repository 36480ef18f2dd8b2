import { msg } from "@shared/i18n/msg";
import { teamDetailHref } from "@shared/links/routes";
import type { RdIconName } from "../../kit/rd-icon";
import { FORMER_TABS } from "./tabs";

export const TEAM_INVITE_PARAM = "invite";

/** The address of a new team. If it has no other members, the invite dialog opens. */
export const teamCreatedHref = (teamId: string, hasMembers: boolean): string =>
  teamDetailHref(teamId, hasMembers ? {} : { [TEAM_INVITE_PARAM]: "1" });

export const wantsInviteDialog = (params: URLSearchParams): boolean => params.get(TEAM_INVITE_PARAM) === "1";

export function withoutInviteParam(params: URLSearchParams): URLSearchParams {
  const rest = new URLSearchParams(params);
  rest.delete(TEAM_INVITE_PARAM);
  return rest;
}

interface TeamWorkItem {
  id: string;
  label: string;
  icon: RdIconName;
  /** The first section is the default. */
  sections: readonly string[];
}

export const TEAM_SIDEBAR_WORK: readonly TeamWorkItem[] = [
  { id: "tasks", label: msg("Tasks"), icon: "tasks", sections: ["tasks"] },
  { id: "projects", label: msg("Projects"), icon: "folder", sections: ["projects"] },
  { id: "goals", label: msg("Goals"), icon: "target", sections: ["goals"] },
  { id: "habits", label: msg("Habits & routines"), icon: "flame", sections: ["habits", "routines"] },
  { id: "notes", label: msg("Notes & files"), icon: "note", sections: ["notes", "files"] },
  { id: "recurring", label: msg("Recurring"), icon: "repeat", sections: ["recurring"] },
  { id: "templates", label: msg("Templates"), icon: "grid", sections: ["templates"] },
];

const sectionsOf = (itemId: string) => TEAM_SIDEBAR_WORK.find(({ id }) => id === itemId)?.sections ?? [];

export const teamWorkHref = (teamId: string, itemId: string): string =>
  teamDetailHref(teamId, { tab: "work", section: sectionsOf(itemId)[0] ?? "tasks" });

export interface TeamSidebarLocation {
  tab: string;
  section: string | null;
  channelId: string | null;
}

export function readTeamSidebarLocation(search: string): TeamSidebarLocation {
  const params = new URLSearchParams(search);
  const tab = params.get("tab") ?? "overview";
  return { tab: FORMER_TABS.get(tab) ?? tab, section: params.get("section"), channelId: params.get("channel") };
}

export const isTeamSidebarTabActive = (location: TeamSidebarLocation, tab: string): boolean => location.tab === tab;

export const isTeamWorkItemActive = ({ tab, section }: TeamSidebarLocation, itemId: string): boolean =>
  tab === "work" && sectionsOf(itemId).includes(section ?? "tasks");

export const isTeamChannelActive = (
  location: TeamSidebarLocation,
  channelId: string,
  kind: "messages" | "voice",
): boolean => location.tab === kind && location.channelId === channelId;
