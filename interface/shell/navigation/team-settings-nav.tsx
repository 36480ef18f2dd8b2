import { teamDetailHref } from "@shared/links/routes";
import { useState } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { useTeamsOptional } from "../../core/teams/context";
import {
  filterTeamSettingsNav,
  TEAM_SETTINGS_NAV,
  type TeamSettingsPanel,
  teamSettingsTitle,
  useTeamSettingsHref,
} from "../../core/teams/settings/route";
import { useUnsavedChangesGuard } from "../../kit/dialog/unsaved-changes";
import { PanelNav } from "./panel-nav";

export function TeamSettingsNav({ teamId, panel }: { teamId: string; panel: TeamSettingsPanel }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const team = useTeamsOptional()?.teams.find(({ id }) => id === teamId);
  const settingsHref = useTeamSettingsHref(teamId);
  const guard = useUnsavedChangesGuard();
  const [query, setQuery] = useState("");
  return (
    <PanelNav
      label={t("Team settings")}
      listLabel={t("Team settings sections")}
      backLabel={team?.name ?? t("Team")}
      entries={filterTeamSettingsNav(TEAM_SETTINGS_NAV, query)}
      titleOf={({ id }) => teamSettingsTitle(id, team?.callerRole)}
      activeId={panel}
      query={query}
      onQueryChange={setQuery}
      // Set `expanded`, because an address that opens an integration doesn't contain it.
      onSelect={(id) => guard(() => void navigate(settingsHref(id, { expanded: true })))}
      onBack={() => guard(() => void navigate(teamDetailHref(teamId)))}
    />
  );
}
