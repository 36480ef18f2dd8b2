import { type LazyPanel, lazyPanel } from "../base/lazy-panel";
import type { SettingsPanelId } from "../core/settings/nav";

/** Each panel has no props and renders a `SettingsPanelMeasure` with a `SettingsPanelTitle`. */
export const SETTINGS_PANEL_TABLE: Readonly<Record<SettingsPanelId, LazyPanel>> = {
  profile: lazyPanel(() => import("./account/profile-panel"), "ProfileSection"),

  security: lazyPanel(() => import("./security/security-panel"), "SecuritySection"),

  privacy: lazyPanel(() => import("./account/privacy-panel"), "PrivacyDataSection"),

  preferences: lazyPanel(() => import("./preferences/preferences-panel"), "PreferencesSection"),

  integrations: lazyPanel(() => import("../integrations/personal/panel"), "IntegrationsSettingsSection"),

  "connected-apps": lazyPanel(() => import("../integrations/apps/connected-apps-panel"), "ConnectedAppsPanel"),

  accessibility: lazyPanel(() => import("./preferences/accessibility-panel"), "AccessibilitySection"),

  shortcuts: lazyPanel(() => import("./preferences/shortcuts-panel"), "KeyboardShortcutsSettingsPanel"),

  support: lazyPanel(() => import("./support/support-panel"), "SettingsSupportPanel"),

  safety: lazyPanel(() => import("./support/safety-panel"), "SafetySection"),

  about: lazyPanel(() => import("./about/about-panel"), "AboutSection"),
};
