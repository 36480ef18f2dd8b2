import { msg } from "@shared/i18n/msg";
import type { FigmaConnection } from "@shared/integrations/figma";
import { canManageTeamSettings } from "@shared/teams/roles";
import { useTranslation } from "../../base/i18n";
import type { AccountActions } from "../connect/use-account-actions";
import { AccountConnection } from "../kit/account-connection";
import {
  IntegrationConnectSkeleton,
  IntegrationContent,
  IntegrationStack,
  type TeamSectionProps,
} from "../kit/section";
import { integrationConnectedByMeta } from "../kit/wording";
import { figmaReconnectMessage } from "./links";
import { FigmaIcon } from "./mark";
import { FigmaSourcesGroup } from "./sources-group";
import { figmaHandleLabel, figmaNeedsReconnect, useFigmaSources, useFigmaStatus, useFigmaTeamStatus } from "./status";
import { useFigmaConnectActions, useFigmaTeamConnectActions } from "./use-connect-actions";

const LOADING_LABEL = msg("Loading Figma connection");

export function FigmaSection() {
  const { t } = useTranslation();
  const status = useFigmaStatus();
  const { connection } = status;
  const sources = useFigmaSources(connection !== null);
  const actions = useFigmaConnectActions();
  return (
    <IntegrationContent status={status} loadingLabel={LOADING_LABEL} skeleton={<IntegrationConnectSkeleton />}>
      <FigmaConnectRow
        connection={connection}
        actions={actions}
        canManage
        keepsFailure
        meta={connection?.email || t("Figma account")}
        offer={t("Attach Figma files and frames to tasks and projects.")}
        disconnectMessage={t(
          "Tarnivex stops reading your Figma files. Links already on tasks and projects stay, but their previews stop updating. You can reconnect later.",
        )}
      />
      {connection && (
        <FigmaSourcesGroup teamId={null} list={sources} canManage isPaused={figmaNeedsReconnect(connection)} />
      )}
    </IntegrationContent>
  );
}

export function FigmaTeamSection({ teamId, callerRole }: TeamSectionProps) {
  const { t } = useTranslation();
  const status = useFigmaTeamStatus(teamId);
  const { connection } = status;
  const actions = useFigmaTeamConnectActions(teamId);
  const canManage = canManageTeamSettings(callerRole);
  return (
    <IntegrationStack>
      <IntegrationContent status={status} loadingLabel={LOADING_LABEL}>
        <FigmaConnectRow
          connection={connection}
          actions={actions}
          canManage={canManage}
          meta={integrationConnectedByMeta(connection?.connectedBy, t("Figma account"))}
          offer={t("Share one Figma account so everyone can attach files from the saved Figma teams.")}
          disconnectMessage={t(
            "Tarnivex stops using the team Figma account. Links already on tasks and projects stay, but they lose live previews until someone reconnects. Saved Figma teams are kept.",
          )}
        />
      </IntegrationContent>
      <FigmaSourcesGroup
        teamId={teamId}
        list={{ ...status, loadError: null }}
        canManage={canManage}
        isPaused={figmaNeedsReconnect(connection)}
      />
    </IntegrationStack>
  );
}

interface FigmaConnectRowProps {
  connection: FigmaConnection | null;
  actions: AccountActions;
  canManage: boolean;
  keepsFailure?: boolean;
  meta: string;
  offer: string;
  disconnectMessage: string;
}

function FigmaConnectRow({ connection, meta, offer, disconnectMessage, ...row }: FigmaConnectRowProps) {
  const { t } = useTranslation();
  return (
    <AccountConnection
      {...row}
      icon={<FigmaIcon size={14} />}
      account={
        connection && {
          title: figmaHandleLabel(connection),
          meta,
          health: connection.health,
          needsReconnect: figmaNeedsReconnect(connection),
        }
      }
      texts={{
        offer,
        reconnect: t("Reconnect Figma"),
        warning: row.canManage ? figmaReconnectMessage() : null,
        menu: t("Figma account actions"),
        disconnectTitle: t("Disconnect Figma?"),
        disconnectMessage,
      }}
    />
  );
}
