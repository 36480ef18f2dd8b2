import { createResource } from "../../data/resource";
import { useIntegration } from "../kit/resource";
import type { SyncAccount, SyncBinding, SyncConflict, SyncRequests, SyncTool } from "./tool";

/** The signed-in user's own connections, or a team's. */
export interface SyncScope {
  teamId: string | null;
}

const scoped = {
  keyOf: ({ teamId }: SyncScope) => teamId ?? "me",
  teamOf: ({ teamId }: SyncScope) => teamId,
};

export type SyncData = ReturnType<typeof createSyncData>;

export const createSyncData = (requests: SyncRequests) => ({
  accounts: createResource<SyncScope, SyncAccount | null>({
    ...scoped,
    initial: null,
    read: ({ teamId }) => requests.getAccount(teamId),
  }),
  bindings: createResource<SyncScope, readonly SyncBinding[]>({
    ...scoped,
    initial: [],
    read: ({ teamId }) => requests.listBindings(teamId),
  }),
  conflicts: createResource<SyncScope & { bindingId: string }, readonly SyncConflict[]>({
    ...scoped,
    keyOf: ({ bindingId, ...scope }) => `${scoped.keyOf(scope)} ${bindingId}`,
    initial: [],
    read: ({ teamId, bindingId }) => requests.listConflicts(teamId, bindingId),
  }),
});

/** The account and, if there is one, its bindings. */
export function useSyncState({ data }: SyncTool, scope: SyncScope) {
  const account = useIntegration(data.accounts, scope);
  const bindings = useIntegration(data.bindings, account.value ? scope : null);
  return { account, bindings };
}
