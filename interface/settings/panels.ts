import type { SettingsPanelId } from "../core/settings/nav";
import { type LazyPanel, PLACEHOLDER_PANEL } from "../teams/page/lazy-panel";

/** Each takes no props, and is a `SettingsPanelMeasure` that begins with its `SettingsPanelTitle`. */
export const SETTINGS_PANEL_TABLE: Readonly<Record<SettingsPanelId, LazyPanel>> = {
  profile: PLACEHOLDER_PANEL,

  security: PLACEHOLDER_PANEL,

  privacy: PLACEHOLDER_PANEL,

  preferences: PLACEHOLDER_PANEL,

  integrations: PLACEHOLDER_PANEL,

  "connected-apps": PLACEHOLDER_PANEL,

  accessibility: PLACEHOLDER_PANEL,

  shortcuts: PLACEHOLDER_PANEL,

  support: PLACEHOLDER_PANEL,

  safety: PLACEHOLDER_PANEL,

  about: PLACEHOLDER_PANEL,
};
