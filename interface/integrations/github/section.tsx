import { msg } from "@shared/i18n/msg";
import type { GithubConnectionStatus } from "@shared/integrations/github";
import { canManageTeamSettings } from "@shared/teams/roles";
import { t, useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { formatDateShort } from "../../kit/dates/format";
import { FormAlert } from "../../kit/fields/form-alert";
import { SettingsRow } from "../../kit/settings-rows";
import { useAccountActions } from "../connect/use-account-actions";
import { AccountConnection } from "../kit/account-connection";
import { IntegrationCaption } from "../kit/rows";
import { IntegrationStack, type TeamSectionProps } from "../kit/section";
import { joinMeta } from "../kit/wording";
import { githubRepoScopeLabel } from "./display";
import { GithubIcon } from "./mark";
import { GITHUB_NOT_CONNECTED, githubStatus, useGithubStatus } from "./status";

export const GITHUB_OFFER = msg("Link issues and pull requests to team tasks.");

const useGithubConnectActions = (teamId: string) =>
  useAccountActions<GithubConnectionStatus>({
    service: "GitHub",
    connect: () => window.githubIntegration.connect(teamId),
    cancel: () => window.githubIntegration.cancelConnect(),
    disconnect: () => window.githubIntegration.disconnect(teamId),
    nameOf: ({ accountLogin }) => accountLogin,
    publish: (status) => githubStatus.commit(() => status ?? GITHUB_NOT_CONNECTED, teamId),
    reload: () => githubStatus.outdate(teamId),
    connectFailure: msg("Could not connect GitHub"),
    disconnectFailure: msg("Could not disconnect GitHub"),
  });

const buildGithubDetailRows = ({ accountType, repoSelection, connectedAt }: GithubConnectionStatus) => [
  { label: t("Account type"), value: accountType === "Organization" ? t("Organization") : t("User") },
  { label: t("Repository access"), value: githubRepoScopeLabel(repoSelection) },
  ...(connectedAt ? [{ label: t("Connected"), value: formatDateShort(connectedAt) }] : []),
];

export function GithubSection({ teamId, callerRole }: TeamSectionProps) {
  const { t } = useTranslation();
  const { status, isLoading, error, refresh } = useGithubStatus(teamId);
  const actions = useGithubConnectActions(teamId);
  const canManage = canManageTeamSettings(callerRole);
  const account = {
    title: status.accountLogin || t("Connected"),
    meta: joinMeta(
      t("GitHub account"),
      !canManage && t("Only team owners and admins can connect or disconnect GitHub."),
    ),
    needsReconnect: status.suspended === true,
  };
  const loadFailure = (
    <span className="service-retry">
      {t("Could not load GitHub connection.")}
      <Button size="sm" onClick={() => void refresh()}>
        {t("Retry")}
      </Button>
    </span>
  );
  return (
    <IntegrationStack>
      <FormAlert variant="error" message={error && loadFailure} />
      <AccountConnection
        icon={<GithubIcon size={16} />}
        account={status.connected ? account : null}
        actions={actions}
        canManage={canManage}
        isLoading={isLoading}
        keepsFailure
        texts={{
          offer: t(GITHUB_OFFER),
          reconnect: t("Reconnect GitHub"),
          warning: t("GitHub access is suspended for this team. Reconnect to link issues and pull requests again."),
          menu: t("GitHub account actions"),
          disconnectTitle: t("Disconnect GitHub?"),
          disconnectMessage: t(
            "This removes every GitHub issue and pull request link from this team's tasks. The issues themselves on GitHub are not changed. You can reconnect later, but the links will need to be added again.",
          ),
        }}
      >
        {buildGithubDetailRows(status).map(({ label, value }) => (
          <SettingsRow key={label} title={label}>
            <IntegrationCaption>{value}</IntegrationCaption>
          </SettingsRow>
        ))}
      </AccountConnection>
    </IntegrationStack>
  );
}
