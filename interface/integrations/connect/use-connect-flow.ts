import { useState } from "react";
import { resolveEnglishErrorMessage, resolveErrorMessage } from "../../base/error-messages";
import { watchAccount } from "../../data/write-queue";
import { useStillShown } from "../../kit/dialog/use-still-shown";
import { useToast } from "../../kit/toasts/toast-provider";
import { isConnectCancelledMessage } from "./connect-messages";

interface ConnectAttempt<Provider, Connection> {
  provider: Provider;
  /** The id of an account that is being reconnected. */
  reconnectId?: string;
  /** Resolves when the user has finished in the browser. */
  send: () => Promise<Connection>;
  publish: (connection: Connection) => void;
  toastOf: (connection: Connection) => string;
  /** In English, for errors without a message of their own. A function is used for every error. */
  failureMessage: string | ((failure: unknown) => string);
  /** Called after an error, since the account may be connected all the same, or by somebody else. */
  reload: () => void;
}

interface Disconnection {
  send: () => Promise<unknown>;
  publish: () => void;
  /** Called after an error, since the account may or may not be disconnected. */
  reload: () => void;
}

interface ConnectFlowOptions<Provider> {
  cancel: (provider: Provider) => Promise<unknown>;
  /** Receives the error of a failed connection instead of `actionError`. */
  onFailure?: (message: string) => void;
}

/** Connects accounts in the browser, one at a time for each provider, and disconnects them. */
export function useConnectFlow<Provider extends string>({ cancel, onFailure }: ConnectFlowOptions<Provider>) {
  const { toast } = useToast();
  const [running, setRunning] = useState<readonly { busyKey: string; provider?: Provider }[]>([]);
  const [actionError, setActionError] = useState<string | null>(null);
  const isStillShown = useStillShown();

  /** Returns a function that removes the entry. */
  function markBusy(mark: (typeof running)[number]) {
    setRunning((marks) => [...marks, mark]);
    return () => setRunning((marks) => marks.filter((other) => other !== mark));
  }

  /** Resolves to null after an error, a cancellation or a change of account. Never rejects. */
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
        (onFailure ?? (isStillShown() ? setActionError : toast.error))(
          typeof failureMessage === "string" ? resolveErrorMessage(failure, failureMessage) : failureMessage(failure),
        );
        attempt.reload();
      }
      return null;
    } finally {
      unmark();
    }
  }

  /** Doesn't ask for confirmation. Rejects on errors. */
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
    /** The account or provider of the latest action. */
    busyKey: running.at(-1)?.busyKey ?? null,
    isBusy: (busyKey: string) => running.some((mark) => mark.busyKey === busyKey),
    connectingProvider: running.findLast((mark) => mark.provider)?.provider ?? null,
    actionError,
    setActionError,
    connect,
    disconnect,
    // If cancelling fails, the connection ends after its time limit.
    cancelConnect: (provider: Provider) => void cancel(provider).catch(() => {}),
  };
}
