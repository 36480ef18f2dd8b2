/*
 * Renders a team's chat settings for Slack and for Discord on top of the same destination list
 * component. Slack first needs a connected workspace, so its section shows the account and, once
 * there is a connection, the channels; both come from one status. Discord has no account: its list
 * is loaded directly, and the invitation to connect is a row that opens the form for a new
 * destination. The caller's role decides in both sections whether controls are passed on. Changes
 * to the Slack account are committed to the shared status, so the account and the channels below
 * it change together.
 */
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { msg } from "@shared/i18n/msg";
import type { SlackConnection } from "@shared/integrations/chat-destinations";
import { canManageTeamSettings } from "@shared/teams/roles";
import { useTranslation } from "../../base/i18n";
import { IntegrationConnectButton } from "../connect/connect-button";
import { useAccountActions } from "../connect/use-account-actions";
import { AccountConnection } from "../kit/account-connection";
import { IntegrationCaption, IntegrationConnectRow } from "../kit/rows";
import { IntegrationContent, type TeamSectionProps } from "../kit/section";
import { integrationConnectedByMeta } from "../kit/wording";
import { ChatDestinations } from "./destinations";
import { useDiscordDestinations } from "./discord-destinations";
import { DISCORD, SLACK } from "./services";
import { slackStatus, useSlackStatus } from "./slack-status";

/**
 * Kept in English and passed to `t` while rendering, so the text follows the current language
 * rather than the one at load time.
 */
export const SLACK_OFFER = msg("Post team updates to the Slack channels you choose.");
export const DISCORD_OFFER = msg("Post team updates to a Discord channel through a webhook.");

const useSlackConnectActions = (teamId: string) =>
  useAccountActions<SlackConnection>({
    service: "Slack",
    connect: () => window.slack.connect(teamId),
    cancel: () => window.slack.cancelConnect(),
    disconnect: () => window.slack.disconnect(teamId),
    nameOf: ({ workspaceName }) => workspaceName,
    // Without a connection the destinations are emptied too, because they belong to the workspace:
    // a status with "docks" and "sales" ends with `[]`. With a connection they are kept. `limit`
    // and `availableEvents` stay in either case.
    publish: (connection) =>
      slackStatus.commit(
        (status) => ({ ...status, connection, destinations: connection ? status.destinations : [] }),
        teamId,
      ),
    // Outdates this team's status and leaves those of other teams alone.
    reload: () => slackStatus.outdate(teamId),
    connectFailure: msg("Could not connect Slack"),
    disconnectFailure: msg("Could not disconnect Slack"),
  });

/**
 * A null `connection` is passed on as the account and also leaves out the channel list. For
 * members who can't manage, the health and the warning are withheld, but `needsReconnect` is still
 * passed, so `AccountConnection` must rely on `canManage` to hide the reconnect control.
 */
export function SlackSection({ teamId, callerRole }: TeamSectionProps) {
  const { t } = useTranslation();
  const status = useSlackStatus(teamId);
  const actions = useSlackConnectActions(teamId);
  const { connection } = status;
  const canManage = canManageTeamSettings(callerRole);
  return (
    <IntegrationContent status={status} loadingLabel={msg("Loading Slack connection")}>
      <AccountConnection
        icon={<SLACK.Icon />}
        account={
          connection && {
            title: connection.workspaceName,
            meta: integrationConnectedByMeta(connection.connectedBy, t("Slack workspace")),
            health: canManage ? connection.health : undefined,
            needsReconnect: connection.health === "reauth_required",
          }
        }
        actions={actions}
        canManage={canManage}
        keepsFailure
        texts={{
          offer: t(SLACK_OFFER),
          reconnect: t("Reconnect Slack"),
          warning: canManage ? t(getUserErrorMessage("SLACK_TOKEN_REVOKED")) : null,
          menu: t("Slack workspace actions"),
          disconnectTitle: t("Disconnect Slack?"),
          disconnectMessage: t(
            "Tarnivex stops posting to Slack and removes this team's Slack channels. You can reconnect later.",
          ),
        }}
      />
      {connection && (
        <ChatDestinations
          service={SLACK}
          teamId={teamId}
          list={status}
          canManage={canManage}
          empty={t("No Slack channels are connected yet.")}
        />
      )}
    </IntegrationContent>
  );
}

/**
 * Someone who can't manage gets no connect button, and the row's note says who can connect. The
 * caption below the list says the same kind of thing once there is at least one destination.
 */
export function DiscordSection({ teamId, callerRole }: TeamSectionProps) {
  const { t } = useTranslation();
  const list = useDiscordDestinations(teamId);
  const canManage = canManageTeamSettings(callerRole);
  return (
    <IntegrationContent status={list} loadingLabel={msg("Loading Discord channels")}>
      <ChatDestinations
        service={DISCORD}
        teamId={teamId}
        list={list}
        canManage={canManage}
        renderInvitation={(add, ref) => (
          <IntegrationConnectRow
            icon={<DISCORD.Icon />}
            name="Discord"
            meta={t(DISCORD_OFFER)}
            action={
              // Until the list has loaded, it isn't known which events can be posted.
              canManage && <IntegrationConnectButton ref={ref} disabled={!list.data} onConnect={add} />
            }
            note={t("Owners and admins can connect")}
          />
        )}
      />
      {!canManage && list.destinations.length > 0 && (
        <IntegrationCaption>{t("Only team owners and admins can manage Discord.")}</IntegrationCaption>
      )}
    </IntegrationContent>
  );
}
