import { teamsHref } from "@shared/links/routes";
import { parsePath } from "react-router";
import { preloadModule } from "../../base/lazy-module";
import { type LazyPanel, lazyPanel } from "../../base/lazy-panel";
import { parseTeamDetailTab, parseTeamWorkSection, type TeamDetailTab } from "../../core/teams/tabs";
import { WORK_SECTIONS } from "../work/sections";

interface TeamTab {
  /** Rendered inside a `Kept`. */
  panel: LazyPanel;
  /** Replaces the team's toolbar. Hidden while the settings are open. */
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

const WARM_TABS: readonly TeamDetailTab[] = ["overview", "messages", "work", "members"];

/** Loads the code of the open tab and of the most used ones, so that switching doesn't have to wait. */
export function prefetchTeamDetailWarmTabs(activeTab: TeamDetailTab): void {
  for (const tab of new Set([activeTab, ...WARM_TABS])) {
    preloadModule(TEAM_TABS[tab].panel);
  }
  preloadModule(WORK_SECTIONS.tasks);
}

/** Loads the code of the tab that a link leads to, and of its section of the team's work. */
export function prefetchTeamDetailTab(route: string): void {
  const { pathname = "", search } = parsePath(route);
  if (pathname.startsWith(`${teamsHref}/`)) {
    const query = new URLSearchParams(search);
    const tab = parseTeamDetailTab(query.get("tab"));
    preloadModule(TEAM_TABS[tab].panel);
    if (tab === "work") {
      preloadModule(WORK_SECTIONS[parseTeamWorkSection(query.get("section"))]);
    }
  }
}
