import { teamsHref } from "@shared/links/routes";
import { parsePath } from "react-router";
import { preloadModule } from "../../base/lazy-module";
import { type LazyPanel, lazyPanel } from "../../base/lazy-panel";
import { parseTeamDetailTab, type TeamDetailTab } from "../../core/teams/tabs";
import { WORK_SECTIONS } from "../work/sections";

interface TeamTab {
  /** It stands in a `Kept`. */
  panel: LazyPanel;
  /** Takes the place of the team's toolbar, and like it goes while the settings are open. */
  windowBar?: LazyPanel;
}

export const TEAM_TABS: Readonly<Record<TeamDetailTab, TeamTab>> = {
  overview: { panel: lazyPanel(() => import("../overview/overview-panel"), "TeamOverviewPanel") },

  work: { panel: lazyPanel(() => import("../work/work-panel"), "TeamWorkPanel") },

  messages: { panel: lazyPanel(() => import("../../messaging/panel/messages-panel"), "TeamMessagesPanel") },

  voice: {
    panel: lazyPanel(() => import("../../calls/voice-tab/voice-panel"), "TeamVoicePanel"),
    windowBar: lazyPanel(() => import("../../calls/voice-tab/window-bar"), "TeamVoiceWindowBar"),
  },

  members: { panel: lazyPanel(() => import("../members/members-panel"), "TeamMembersPanel") },

  roles: { panel: lazyPanel(() => import("../roles/roles-tab"), "TeamRolesPanel") },

  channels: { panel: lazyPanel(() => import("../channels/channels-tab"), "TeamChannelsPanel") },
};

const WARM_TABS: readonly TeamDetailTab[] = ["overview", "messages", "work"];

/** Fetches the code of the open tab and of those that are opened most, so that a switch doesn't wait for it. */
export function prefetchTeamDetailWarmTabs(activeTab: TeamDetailTab): void {
  for (const tab of new Set([activeTab, ...WARM_TABS])) {
    preloadModule(TEAM_TABS[tab].panel);
  }
  preloadModule(WORK_SECTIONS.tasks);
}

/** For a route that leads to a tab of a team. */
export function prefetchTeamDetailTab(route: string): void {
  const { pathname = "", search } = parsePath(route);
  if (pathname.startsWith(`${teamsHref}/`)) {
    preloadModule(TEAM_TABS[parseTeamDetailTab(new URLSearchParams(search).get("tab"))].panel);
  }
}
