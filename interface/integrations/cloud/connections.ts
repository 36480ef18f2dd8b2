/*
 * Manages the cloud drive accounts that a team's links can use. One cached resource per team holds
 * the account mode, the limit and the connections; the hooks read it and commit changes to it
 * after a request. The plain functions decide who may connect another account, and word the labels
 * and messages. Connecting and disconnecting go through a connect flow, whereas changing the mode
 * runs as a separate action and loads the list again.
 */
import { upsertById } from "@shared/common/upsert";
import type { CloudAccountMode, CloudConnection, CloudConnectionsResponse } from "@shared/integrations/cloud-drives";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import { canManageTeamSettings, type TeamRole } from "@shared/teams/roles";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { useToast } from "../../kit/toasts/toast-provider";
import { resolveConnectedToast } from "../connect/connect-messages";
import { useConnectFlow } from "../connect/use-connect-flow";
import { createTeamResource, useIntegration } from "../kit/resource";
import { useRowActions } from "../kit/use-row-actions";
import { getCloudProvider } from "./providers";

/**
 * Until the first answer, the list is empty and the mode is "member", so code that depends on the
 * real mode or limit has to check the loading state.
 */
const cloudConnections = createTeamResource<CloudConnectionsResponse>({
  initial: { accountMode: "member", limit: 3, connections: [] },
  read: (teamId) => window.cloudConnections.list(teamId),
});

export const cloudProviderLabel = (provider: DriveLinkKind): string => getCloudProvider(provider).label;

export const accountModeLabel = (mode: CloudAccountMode): string =>
  mode === "shared" ? t("Shared team accounts") : t("My own accounts");

export const connectionsForProvider = (connections: readonly CloudConnection[], id: DriveLinkKind) =>
  connections.filter(({ provider }) => provider === id);

export const needsReconnect = ({ health }: CloudConnection): boolean => health === "reauth_required";

/**
 * Reached at equality: with a limit of 3, a third account can be added but not a fourth. A count
 * above the limit counts as reached too.
 */
export const isCloudLimitReached = (count: number, limit: number): boolean => count >= limit;

export interface CloudConnectRights {
  accountMode: CloudAccountMode;
  callerRole: TeamRole;
  /** The number of accounts of all providers. */
  count: number;
  limit: number;
}

/**
 * The limit binds owners as well. With 2 of 3 accounts, anybody can connect in "member" mode, but
 * in "shared" mode only those who manage the team's settings; with 3 of 3, nobody can.
 */
export const canConnectCloudAccount = ({ accountMode, callerRole, count, limit }: CloudConnectRights): boolean =>
  !isCloudLimitReached(count, limit) && (accountMode === "member" || canManageTeamSettings(callerRole));

/**
 * Null means that connecting is allowed. The limit is checked first, so at 3 of 3 a plain member
 * is told about the limit, not the role. After that check, the role is the one reason left, which
 * is why the last text speaks of shared accounts.
 */
export function cloudConnectBlockedReason(rights: CloudConnectRights): string | null {
  if (isCloudLimitReached(rights.count, rights.limit)) {
    return `You can connect up to ${rights.limit} accounts.`;
  }
  return canConnectCloudAccount(rights) ? null : t("Only team owners and admins can connect shared accounts.");
}

/**
 * An account that isn't shared is described by its provider alone. A shared one names who
 * connected it, unless that person or their username is missing.
 */
export function cloudAccountDescription({ provider, scope, connectedBy }: CloudConnection): string {
  const label = cloudProviderLabel(provider);
  if (scope !== "shared") {
    return label;
  }
  return connectedBy?.username
    ? t("{{label}} · Shared, connected by {{username}}", { label, username: connectedBy.username })
    : t("{{label}} · Shared", { label });
}

export const cloudDisconnectConfirmCopy = (provider: DriveLinkKind, email: string) => ({
  title: `Disconnect ${cloudProviderLabel(provider)}?`,
  message: `${email} will be disconnected. Links already created keep working, and you can connect again anytime.`,
  confirmLabel: "Disconnect",
});

/** Without a team, nothing is loaded. */
export function useCloudConnections(teamId: string | null) {
  // The value's fields are spread flat beside the loading state, so callers can read `connections`
  // and `limit` without a check for undefined.
  const { value, ...status } = useIntegration(cloudConnections, teamId);
  return { ...value, ...status };
}

/**
 * Two trackers work side by side: the flow covers connecting and disconnecting accounts, and
 * `settings` covers the mode. A change of mode therefore shows in `savingMode` and not in the
 * flow's `isBusy`.
 */
export function useCloudConnectActions(teamId: string) {
  const { toast } = useToast();
  const flow = useConnectFlow<DriveLinkKind>({
    cancel: (provider) => window.cloudConnections.cancelConnect(provider),
    onFailure: (message) => toast.error(message),
  });
  const settings = useRowActions();
  const reload = () => cloudConnections.outdate(teamId);
  // Takes a function rather than a finished list, so the change is applied to the connections held
  // at commit time and doesn't undo what changed during the request. The mode and the limit are
  // kept.
  const publish = (change: (connections: CloudConnection[]) => CloudConnection[]) =>
    cloudConnections.commit((list) => ({ ...list, connections: change(list.connections) }), teamId);

  return {
    /** The id of the account that is being reconnected or disconnected, or the provider of a new one. */
    busyKey: flow.busyKey,
    isBusy: flow.isBusy,
    connectingProvider: flow.connectingProvider,
    savingMode: settings.isBusy("mode"),
    /** Shows its own result. `loginHint` selects the account that is being reconnected. */
    connect: (provider: DriveLinkKind, loginHint?: string, reconnectId?: string) =>
      flow.connect({
        provider,
        reconnectId,
        // Without a hint no options are sent at all, rather than an object with an undefined
        // field.
        send: () => window.cloudConnections.connect(teamId, provider, loginHint ? { loginHint } : undefined),
        // Reconnecting an account that keeps its id replaces its entry, so it is neither doubled
        // nor left with its old health; a new id is added.
        publish: (connection) => publish((connections) => upsertById(connections, connection)),
        toastOf: ({ accountEmail }) => resolveConnectedToast(accountEmail, cloudProviderLabel(provider)),
        failureMessage: `Could not connect ${cloudProviderLabel(provider)}`,
        reload,
      }),
    cancelConnect: flow.cancelConnect,
    /** Rejects when it fails. */
    disconnect: (connectionId: string) =>
      flow.disconnect(connectionId, {
        send: () => window.cloudConnections.disconnect(teamId, connectionId),
        // Removes the account from the held list without waiting for a reload.
        publish: () => publish((connections) => connections.filter(({ id }) => id !== connectionId)),
        reload,
      }),
    // The key "mode" must match the one that `savingMode` asks for. `finally` reloads after a
    // failure as well, and passes the failure on, so `onFailure` still gets it. The mode isn't
    // committed by hand, because the old accounts would then appear under the new mode.
    setAccountMode: (accountMode: CloudAccountMode) =>
      settings.run("mode", {
        // Each mode has its own accounts, so the new mode is shown when they have loaded.
        send: () => window.cloudConnections.updateSettings(teamId, { accountMode }).finally(reload),
        onFailure: (failure) => toast.error(resolveErrorMessage(failure, "Could not change the account mode")),
      }),
  };
}
