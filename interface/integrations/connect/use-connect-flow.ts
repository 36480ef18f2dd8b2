import { useState } from "react";
import { resolveEnglishErrorMessage, resolveErrorMessage } from "../../base/error-messages";
import { watchAccount } from "../../data/write-queue";
import { useToast } from "../../kit";
import { isConnectCancelledMessage } from "./connect-messages";

interface ConnectAttempt<Provider, Connection> {
  provider: Provider;
  /** The account that is connected again. */
  reconnectId?: string;
  /** Answers when the browser has come back. */
  send: () => Promise<Connection>;
  publish: (connection: Connection) => void;
  toastOf: (connection: Connection) => string;
  /** In English, for a failure without words of its own; a function words every failure itself. */
  failureMessage: string | ((failure: unknown) => string);
}

interface Disconnection {
  send: () => Promise<unknown>;
  publish: () => void;
  /** After a failure, which may have left either state behind. */
  reload: () => void;
}

interface ConnectFlowOptions<Provider> {
  cancel: (provider: Provider) => Promise<unknown>;
  /** Tells a failed connect somewhere else than in `actionError`. */
  onFailure?: (message: string) => void;
}

/** Connects accounts through the system's browser, one at a time for each provider, and disconnects them. */
export function useConnectFlow<Provider extends string>({ cancel, onFailure }: ConnectFlowOptions<Provider>) {
  const { toast } = useToast();
  const [running, setRunning] = useState<readonly { busyKey: string; provider?: Provider }[]>([]);
  const [actionError, setActionError] = useState<string | null>(null);

  /** Returns a function that takes the mark away. */
  function markBusy(mark: (typeof running)[number]) {
    setRunning((marks) => [...marks, mark]);
    return () => setRunning((marks) => marks.filter((other) => other !== mark));
  }

  /** Never rejects: answers null when it failed, was cancelled or ended under another account. */
  async function connect<Connection>(attempt: ConnectAttempt<Provider, Connection>): Promise<Connection | null> {
    const { provider, reconnectId, failureMessage } = attempt;
    const isSameAccount = watchAccount();
    const unmark = markBusy({ busyKey: reconnectId ?? provider, provider });
    setActionError(null);
    try {
      const connection = await attempt.send();
      if (!isSameAccount()) {
        return null;
      }
      attempt.publish(connection);
      toast.success(attempt.toastOf(connection));
      return connection;
    } catch (failure) {
      if (isSameAccount() && !isConnectCancelledMessage(resolveEnglishErrorMessage(failure))) {
        (onFailure ?? setActionError)(
          typeof failureMessage === "string" ? resolveErrorMessage(failure, failureMessage) : failureMessage(failure),
        );
      }
      return null;
    } finally {
      unmark();
    }
  }

  /** Asks nothing first. Rejects when it fails. */
  async function disconnect(busyKey: string, { send, publish, reload }: Disconnection): Promise<void> {
    const isSameAccount = watchAccount();
    const unmark = markBusy({ busyKey });
    try {
      await send();
      if (isSameAccount()) {
        publish();
      }
    } catch (failure) {
      reload();
      throw failure;
    } finally {
      unmark();
    }
  }

  return {
    /** Of the latest action: the id of an account, or the provider of a new one. */
    busyKey: running.at(-1)?.busyKey ?? null,
    isBusy: (busyKey: string) => running.some((mark) => mark.busyKey === busyKey),
    connectingProvider: running.findLast((mark) => mark.provider)?.provider ?? null,
    actionError,
    setActionError,
    connect,
    disconnect,
    // A flow that can't be told to end runs into its time-out.
    cancelConnect: (provider: Provider) => void cancel(provider).catch(() => {}),
  };
}
