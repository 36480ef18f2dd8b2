import { resolveConnectedToast } from "./connect-messages";
import { useConnectFlow } from "./use-connect-flow";

/** A service with at most one account per user or team. */
interface SingleAccount<Connection> {
  service: string;
  connect: () => Promise<Connection>;
  cancel: () => Promise<unknown>;
  disconnect: () => Promise<unknown>;
  nameOf: (connection: Connection) => string | null | undefined;
  /** Applies a new account, or null after disconnecting. */
  publish: (connection: Connection | null) => void;
  /** Called after every change, and after errors. */
  reload: () => void;
  /** In English, for errors without a message of their own. */
  connectFailure: string;
  disconnectFailure: string;
}

export type AccountActions = ReturnType<typeof useAccountActions>;

/** The actions for an `AccountConnection`. */
export function useAccountActions<Connection>(account: SingleAccount<Connection>) {
  const { service, reload } = account;
  const flow = useConnectFlow({ cancel: account.cancel });

  function publish(connection: Connection | null) {
    account.publish(connection);
    reload();
  }

  return {
    service,
    busy: flow.busyKey !== null,
    connecting: flow.connectingProvider !== null,
    actionError: flow.actionError,
    setActionError: flow.setActionError,
    async handleConnect() {
      await flow.connect({
        provider: service,
        send: account.connect,
        publish,
        toastOf: (connection) => resolveConnectedToast(account.nameOf(connection), service),
        failureMessage: account.connectFailure,
        reload,
      });
    },
    cancelConnect: () => flow.cancelConnect(service),
    /** Rejects when it fails. */
    handleDisconnect: () =>
      flow.disconnect(service, { send: account.disconnect, publish: () => publish(null), reload }),
    disconnectFailure: account.disconnectFailure,
  };
}
