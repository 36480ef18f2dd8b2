import { upsertById } from "@shared/common/upsert";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { CloudAccountMode, CloudConnection, CloudConnectionsResponse } from "@shared/integrations/cloud-drives";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import { canManageTeamSettings, type TeamRole } from "@shared/teams/roles";
import { useEffect, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { createAccountCache, registerTeamCache } from "../../data/client-caches";
import { windowEvent } from "../../data/data-events";
import { useStaleResource } from "../../data/use-stale-resource";
import { useToast } from "../../kit";
import { isConnectCancelledMessage, resolveConnectedToast } from "../connect/connect-messages";
import { getCloudProvider } from "./providers";

const NOTHING_LOADED: CloudConnectionsResponse = { accountMode: "member", limit: 3, connections: [] };

const cloudConnectionsCache = createAccountCache<CloudConnectionsResponse>();
registerTeamCache(cloudConnectionsCache.invalidate);

/** Without `data` the listeners ask the service. */
const [dispatchCloudConnectionsChanged, onCloudConnectionsChanged] = windowEvent<{
  teamId: string;
  data?: CloudConnectionsResponse;
}>("tarnivex:cloud-connections-changed");

export const connectionsForProvider = (connections: readonly CloudConnection[], id: DriveLinkKind) =>
  connections.filter(({ provider }) => provider === id);

export const needsReconnect = ({ health }: CloudConnection): boolean => health === "reauth_required";

export const isCloudLimitReached = (count: number, limit: number): boolean => count >= limit;

export interface CloudConnectRights {
  accountMode: CloudAccountMode;
  callerRole: TeamRole;
  /** Of all providers together. */
  count: number;
  limit: number;
}

export const canConnectCloudAccount = ({ accountMode, callerRole, count, limit }: CloudConnectRights): boolean =>
  !isCloudLimitReached(count, limit) && (accountMode === "member" || canManageTeamSettings(callerRole));

export function useCloudConnections(teamId: string) {
  const { data, setData, error, refresh } = useStaleResource({
    cache: cloudConnectionsCache,
    key: teamId,
    initial: NOTHING_LOADED,
    fetcher: () => window.cloudConnections.list(teamId),
  });
  useEffect(
    () =>
      onCloudConnectionsChanged((change) => {
        if (change?.teamId === teamId) {
          change.data ? setData(change.data) : void refresh({ force: true });
        }
      }),
    [teamId, setData, refresh],
  );
  return { ...data, data: data === NOTHING_LOADED ? null : data, error, refresh: () => refresh({ force: true }) };
}

export function useCloudConnectActions(teamId: string) {
  const { toast } = useToast();
  const [connectingProvider, setConnectingProvider] = useState<DriveLinkKind | null>(null);
  return {
    connectingProvider,
    /** With a `loginHint` that account is connected again. Tells of its own success and failure. */
    async connect(provider: DriveLinkKind, loginHint?: string): Promise<CloudConnection | null> {
      const { label } = getCloudProvider(provider);
      setConnectingProvider(provider);
      try {
        const connection = await window.cloudConnections.connect(
          teamId,
          provider,
          loginHint ? { loginHint } : undefined,
        );
        publishConnections(teamId, (connections) => upsertCloudConnection(connections, connection));
        toast.success(resolveConnectedToast(connection.accountEmail, label));
        return connection;
      } catch (failure) {
        if (!isConnectCancelledMessage(normalizeAuthIpcError(failure).message)) {
          toast.error(resolveErrorMessage(failure, `Could not connect ${label}`));
        }
        return null;
      } finally {
        setConnectingProvider(null);
      }
    },
    cancelConnect: (provider: DriveLinkKind) => void window.cloudConnections.cancelConnect(provider),
  };
}

const upsertCloudConnection = upsertById<CloudConnection>;

function publishConnections(teamId: string, update: (connections: readonly CloudConnection[]) => CloudConnection[]) {
  const known = cloudConnectionsCache.get(teamId)?.value;
  const data = known && { ...known, connections: update(known.connections) };
  if (data) {
    cloudConnectionsCache.set(teamId, data);
  }
  dispatchCloudConnectionsChanged({ teamId, data });
}
