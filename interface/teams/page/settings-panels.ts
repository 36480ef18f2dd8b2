import type { TeamSettingsPanel } from "../../core/teams/settings/route";
import { type LazyPanel, lazyPanel, PLACEHOLDER_PANEL } from "./lazy-panel";

/** Each is shown in the pane and as a full page, and begins with a `TeamSettingsPanelHeader`. */
export const TEAM_SETTINGS_PANEL_TABLE: Readonly<Record<TeamSettingsPanel, LazyPanel>> = {
  general: lazyPanel(() => import("../settings/general-panel"), "TeamSettingsGeneralPage"),

  roles: PLACEHOLDER_PANEL,

  channels: PLACEHOLDER_PANEL,

  templates: lazyPanel(() => import("../templates/settings-panel"), "TeamTemplatesPanel"),

  integrations: lazyPanel(() => import("../../integrations/team/page"), "TeamSettingsIntegrationsPage"),

  leave: lazyPanel(() => import("../settings/leave-delete-panel"), "TeamLeaveDeletePanel"),
};
