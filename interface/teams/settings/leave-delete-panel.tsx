import { teamsHref } from "@shared/links/routes";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { useTeamPage } from "../../core/teams/page-context";
import { TeamSettingsPanelHeader } from "../../core/teams/settings/panel-header";
import { DELETE_CONSEQUENCE, teamLeaveDeleteRows } from "../../core/teams/settings/route";
import { Button } from "../../kit/button";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsSetGroup,
  SettingsSetRow,
  SettingsSetRowEnd,
  SettingsSetRowText,
} from "../../kit/settings-rows";
import { useLeaveTeamConfirm } from "../members/leave-confirm";
import { DeleteTeamButton } from "./delete-team";

export function TeamLeaveDeletePanel() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { team, callerRole } = useTeamPage();
  const { title, leave, showDelete } = teamLeaveDeleteRows(callerRole);
  const leaving = useLeaveTeamConfirm({ team, onLeft: () => void navigate(teamsHref, { replace: true }) });
  return (
    <SettingsPanelMeasure>
      <TeamSettingsPanelHeader title={title} />
      <SettingsPanelTitle>{title}</SettingsPanelTitle>
      <SettingsSetGroup>
        <SettingsSetRow>
          <SettingsSetRowText title={t("Leave {{name}}", { name: team.name })} description={leave.description} />
          <SettingsSetRowEnd>
            <Button size="sm" disabled={!leave.enabled} onClick={leaving.request}>
              {t("Leave team")}
            </Button>
          </SettingsSetRowEnd>
        </SettingsSetRow>
        {showDelete && (
          <SettingsSetRow>
            <SettingsSetRowText title={t("Delete {{name}}", { name: team.name })} description={t(DELETE_CONSEQUENCE)} />
            <SettingsSetRowEnd>
              <DeleteTeamButton team={team} />
            </SettingsSetRowEnd>
          </SettingsSetRow>
        )}
      </SettingsSetGroup>
      {leaving.dialog}
    </SettingsPanelMeasure>
  );
}
