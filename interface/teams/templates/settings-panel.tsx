/*
 * Draws the templates panel of a team's settings, a translated header and title above the
 * templates section, which works on the scope that the team page context supplies.
 */
import { useTranslation } from "../../base/i18n";
import { useTeamPage } from "../../core/teams/page-context";
import { TeamSettingsPanelHeader } from "../../core/teams/settings/panel-header";
import { SettingsPanelMeasure, SettingsPanelTitle } from "../../kit/settings-rows";
import { TeamTemplatesSection } from "./section";

export function TeamTemplatesPanel() {
  const { t } = useTranslation();
  return (
    <SettingsPanelMeasure>
      <TeamSettingsPanelHeader title={t("Templates")} />
      <SettingsPanelTitle>{t("Templates")}</SettingsPanelTitle>
      <TeamTemplatesSection scope={useTeamPage().scope} />
    </SettingsPanelMeasure>
  );
}
