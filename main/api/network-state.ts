import { readConnectivityErrorMeta, readErrorMessage } from "@shared/errors/read-error";

/** Whether the service is unreachable, judging by the latest request. */
let down = false;
const listeners = new Set<(down: boolean) => void>();

const NETWORK_MESSAGE_PATTERN =
  /fetch failed|network|econnrefused|econnreset|enotfound|etimedout|eai_again|socket hang up/i;

function isNetworkFailure(value: unknown): boolean {
  const { code = "", statusCode } = readConnectivityErrorMeta(value);
  const text = `${readErrorMessage(value) ?? ""} ${code}`;
  return !statusCode && (code === "NETWORK_ERROR" || NETWORK_MESSAGE_PATTERN.test(text));
}

export const isApiNetworkDown = (): boolean => down;

function setApiNetworkDown(next: boolean): void {
  if (next === down) {
    return;
  }
  down = next;
  for (const listener of [...listeners]) {
    listener(next);
  }
}

/** Call it without an error when an answer arrived, whatever the answer was. */
export function recordApiOutcome(error?: unknown): void {
  if (error === undefined) {
    setApiNetworkDown(false);
  } else if (isNetworkFailure(error)) {
    setApiNetworkDown(true);
  }
}

export function onApiNetworkChanged(listener: (down: boolean) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
