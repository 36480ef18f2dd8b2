import type { SettingsPanelId } from "../core/settings/nav";
import { type LazyPanel, lazyPanel, PLACEHOLDER_PANEL } from "../teams/page/lazy-panel";

/** Each takes no props, and is a `SettingsPanelMeasure` that begins with its `SettingsPanelTitle`. */
export const SETTINGS_PANEL_TABLE: Readonly<Record<SettingsPanelId, LazyPanel>> = {
  profile: lazyPanel(() => import("./account/profile-panel"), "ProfileSection"),

  security: lazyPanel(() => import("./security/security-panel"), "SecuritySection"),

  privacy: lazyPanel(() => import("./account/privacy-panel"), "PrivacyDataSection"),

  preferences: PLACEHOLDER_PANEL,

  integrations: lazyPanel(() => import("../integrations/personal/panel"), "IntegrationsSettingsSection"),

  "connected-apps": lazyPanel(() => import("../integrations/apps/connected-apps-panel"), "ConnectedAppsPanel"),

  accessibility: PLACEHOLDER_PANEL,

  shortcuts: PLACEHOLDER_PANEL,

  support: lazyPanel(() => import("./support/support-panel"), "SettingsSupportPanel"),

  safety: lazyPanel(() => import("./support/safety-panel"), "SafetySection"),

  about: PLACEHOLDER_PANEL,
};
