import { capitalize } from "@shared/common/capitalize";
import { msg } from "@shared/i18n/msg";
import { teamDetailHref } from "@shared/links/routes";
import { canManageChannels, type TeamRole } from "@shared/teams/roles";
import { useCallback } from "react";
import { useSearchParams } from "react-router";
import { foldCase } from "../../../base/fold-case";
import { t } from "../../../base/i18n";
import { filterNavEntries, type NavEntry } from "../../../kit/nav-entries";
import type { RdIconName } from "../../../kit/rd-icon";

export const TEAM_SETTINGS_PANELS = ["general", "roles", "channels", "templates", "integrations", "leave"] as const;
export type TeamSettingsPanel = (typeof TEAM_SETTINGS_PANELS)[number];

type TeamSettingsEntry = NavEntry<{ id: TeamSettingsPanel; icon: RdIconName }>;

export const TEAM_SETTINGS_NAV: readonly TeamSettingsEntry[] = [
  { type: "group", label: msg("Team") },
  { type: "item", item: { id: "general", icon: "settings" } },
  { type: "item", item: { id: "roles", icon: "shield" } },
  { type: "item", item: { id: "channels", icon: "hash" } },
  { type: "item", item: { id: "templates", icon: "grid" } },
  { type: "group", label: msg("Integrations") },
  { type: "item", item: { id: "integrations", icon: "link" } },
  { type: "group", label: msg("Danger zone") },
  { type: "item", item: { id: "leave", icon: "logout" } },
];

export const OWNER_LEAVE_REASON = msg("Owners can’t leave. Transfer ownership first.");
export const LEAVE_CONSEQUENCE = msg("You'll lose access to this team's tasks, channels, and files.");
export const DELETE_CONSEQUENCE = msg("Removes the team and everything in it for every member.");

export function teamLeaveDeleteRows(callerRole: TeamRole) {
  const isOwner = callerRole === "owner";
  return {
    leave: { enabled: !isOwner, description: t(isOwner ? OWNER_LEAVE_REASON : LEAVE_CONSEQUENCE) },
    showDelete: isOwner,
    title: isOwner ? t("Leave or delete team") : t("Leave team"),
  };
}

export const teamSettingsTitle = (panel: TeamSettingsPanel, callerRole?: TeamRole | null): string =>
  panel === "leave" ? teamLeaveDeleteRows(callerRole ?? "owner").title : capitalize(panel);

export const teamSettingsSectionAllowed = (panel: TeamSettingsPanel, role: TeamRole | null | undefined): boolean =>
  panel !== "channels" || canManageChannels(role);

export function filterTeamSettingsNav(entries: readonly TeamSettingsEntry[], query: string): TeamSettingsEntry[] {
  const needle = foldCase(query.trim());
  return filterNavEntries(entries, ({ id }) => foldCase(teamSettingsTitle(id)).includes(needle));
}

interface TeamSettingsRoute {
  /** "menu" is the list of panels. */
  view: TeamSettingsPanel | "menu";
  /** Whether the settings fill the page instead of the side pane. */
  expanded: boolean;
}

export function readTeamSettingsRoute(search: string): TeamSettingsRoute | null {
  const params = new URLSearchParams(search);
  const settings = params.get("settings");
  if (settings === "menu") {
    return { view: "menu", expanded: false };
  }
  const view = TEAM_SETTINGS_PANELS.find((panel) => panel === settings);
  const expanded = params.get("expanded") === "1" || (view === "integrations" && params.has("integration"));
  return view ? { view, expanded } : null;
}

export function readExpandedTeamSettingsPanel(search: string): TeamSettingsPanel | null {
  const route = readTeamSettingsRoute(search);
  return route?.expanded && route.view !== "menu" ? route.view : null;
}

interface TeamSettingsOptions {
  expanded?: boolean;
  extra?: Readonly<Record<string, string>>;
}

const settingsQuery = (view: TeamSettingsRoute["view"], { expanded, extra }: TeamSettingsOptions) => ({
  settings: expanded && view === "menu" ? "general" : view,
  ...(expanded && { expanded: "1" }),
  ...extra,
});

/** Changes the query so that it opens other settings, or none. */
export function teamSettingsSearch(
  search: string,
  next?: (Pick<TeamSettingsRoute, "view"> & TeamSettingsOptions) | null,
): string {
  const params = new URLSearchParams(search);
  for (const name of ["settings", "expanded", "integration"]) {
    params.delete(name);
  }
  for (const [name, value] of Object.entries(next ? settingsQuery(next.view, next) : {})) {
    params.set(name, value);
  }
  return params.size > 0 ? `?${params}` : "";
}

/** The panel opens in the same size as the current one, unless specified otherwise. */
export function useTeamSettingsHref(teamId: string) {
  const [params] = useSearchParams();
  const isExpanded = params.get("expanded") === "1";
  return useCallback(
    (panel: TeamSettingsPanel, { expanded = isExpanded, extra }: TeamSettingsOptions = {}) =>
      teamDetailHref(teamId, settingsQuery(panel, { expanded, extra })),
    [teamId, isExpanded],
  );
}
