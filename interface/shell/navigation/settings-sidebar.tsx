import { useState } from "react";
import { useLocation, useNavigate, useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import {
  filterSettingsNav,
  resolveSettingsPanelId,
  resolveSettingsReturnTo,
  SETTINGS_NAV,
  type SettingsPanelId,
} from "../../core/settings/nav";
import { useUnsavedChangesGuard } from "../../kit/dialog/unsaved-changes";
import { PanelNav } from "./panel-nav";

export function SettingsSidebar() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { state } = useLocation();
  const [params, setParams] = useSearchParams();
  const guard = useUnsavedChangesGuard();
  const [query, setQuery] = useState("");
  // Remember where the settings were opened from, because only the first navigation contains it.
  const [returnTo] = useState(() => resolveSettingsReturnTo(state, params.get("returnTo")));
  const activeId = resolveSettingsPanelId(params.get("panel"));

  function select(id: SettingsPanelId) {
    const next = new URLSearchParams(params);
    next.set("panel", id);
    if (id !== activeId) {
      guard(() => setParams(next, { replace: true, state }));
    }
  }

  return (
    <PanelNav
      label={t("Settings")}
      listLabel={t("Settings sections")}
      backLabel={t("Back to app")}
      entries={filterSettingsNav(SETTINGS_NAV, query)}
      titleOf={({ label }) => t(label)}
      activeId={activeId}
      query={query}
      onQueryChange={setQuery}
      onSelect={select}
      onBack={() => guard(() => void navigate(returnTo))}
    />
  );
}
