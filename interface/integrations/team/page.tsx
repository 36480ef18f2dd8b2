import { Link, useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { useTeamPage } from "../../core/teams/page-context";
import { TeamSettingsPanelHeader } from "../../core/teams/settings/panel-header";
import { useTeamSettingsHref } from "../../core/teams/settings/route";
import { Chip } from "../../kit/chip";
import { DetailHeader } from "../../kit/page/detail-header";
import { RdIcon } from "../../kit/rd-icon";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsSetRowEnd,
  SettingsSetRowText,
} from "../../kit/settings-rows";
import { IntegrationRowIcon } from "../kit/rows";
import { IntegrationDetailLayout, IntegrationStack } from "../kit/section";
import { SummaryText } from "../kit/summary-text";
import { TEAM_INTEGRATIONS, type TeamIntegration } from "./table";

/** All members can open it. Each section checks who may change something. */
export function TeamSettingsIntegrationsPage() {
  const { t } = useTranslation();
  const openId = useSearchParams()[0].get("integration");
  const opened = TEAM_INTEGRATIONS.find(({ id }) => id === openId);
  if (opened) {
    return <IntegrationDetail integration={opened} />;
  }
  return (
    <SettingsPanelMeasure>
      <TeamSettingsPanelHeader title={t("Integrations")} />
      <IntegrationStack>
        <SettingsPanelTitle>{t("Integrations")}</SettingsPanelTitle>
        <nav className="set-group" aria-label={t("Integrations")}>
          {TEAM_INTEGRATIONS.map((integration) => (
            <IntegrationOverviewRow key={integration.id} integration={integration} />
          ))}
        </nav>
      </IntegrationStack>
    </SettingsPanelMeasure>
  );
}

function IntegrationOverviewRow({ integration }: { integration: TeamIntegration }) {
  const { t } = useTranslation();
  const teamId = useTeamPage().team.id;
  const hrefOf = useTeamSettingsHref(teamId);
  const { summary, loading } = integration.useSummary(teamId);
  const name = t(integration.name);
  return (
    <Link
      className="set-row service-row service-row--link"
      to={hrefOf("integrations", { extra: { integration: integration.id } })}
    >
      <IntegrationRowIcon>{integration.icon}</IntegrationRowIcon>
      <SettingsSetRowText title={name} description={<SummaryText name={name} summary={summary} loading={loading} />} />
      <SettingsSetRowEnd>
        {!loading && summary.attention && (
          <Chip variant="status" tone={summary.attentionTone}>
            {summary.attention}
          </Chip>
        )}
        <RdIcon name="right" size="sm" />
      </SettingsSetRowEnd>
    </Link>
  );
}

function IntegrationDetail({ integration: { name, description, icon, Section } }: { integration: TeamIntegration }) {
  const { t } = useTranslation();
  const { team, callerRole } = useTeamPage();
  const hrefOf = useTeamSettingsHref(team.id);
  return (
    <>
      <DetailHeader
        backTo={hrefOf("integrations")}
        backLabel={t("Back to integrations")}
        crumbs={[
          { to: hrefOf("general"), label: t("Team settings") },
          { to: hrefOf("integrations"), label: t("Integrations") },
        ]}
        current={t(name)}
      />
      <IntegrationDetailLayout icon={icon} name={t(name)} description={t(description)}>
        <Section key={team.id} teamId={team.id} callerRole={callerRole} />
      </IntegrationDetailLayout>
    </>
  );
}
