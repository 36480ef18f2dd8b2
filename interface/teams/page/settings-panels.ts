import { type LazyPanel, lazyPanel } from "../../base/lazy-panel";
import type { TeamSettingsPanel } from "../../core/teams/settings/route";

/** Each panel can be shown in the side pane or as a page, and needs a `TeamSettingsPanelHeader`. */
export const TEAM_SETTINGS_PANEL_TABLE: Readonly<Record<TeamSettingsPanel, LazyPanel>> = {
  general: lazyPanel(() => import("../settings/general-panel"), "TeamSettingsGeneralPage"),

  roles: lazyPanel(() => import("../roles/settings-page"), "TeamSettingsRolesPage"),

  channels: lazyPanel(() => import("../channels/settings-page"), "TeamSettingsChannelsPage"),

  templates: lazyPanel(() => import("../templates/settings-panel"), "TeamTemplatesPanel"),

  integrations: lazyPanel(() => import("../../integrations/team/page"), "TeamSettingsIntegrationsPage"),

  leave: lazyPanel(() => import("../settings/leave-delete-panel"), "TeamLeaveDeletePanel"),
};
