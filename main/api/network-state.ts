import { extractCode, readConnectivityErrorMeta } from "@shared/errors/read-error";

/** Whether the service is out of reach over the network, as the outcomes of all requests tell it. */
let down = false;
const listeners = new Set<(down: boolean) => void>();

export const NETWORK_MESSAGE_PATTERN =
  /fetch failed|network|econnrefused|econnreset|enotfound|etimedout|eai_again|socket hang up/i;

export function isNetworkFailure(value: unknown): boolean {
  if (typeof value !== "object" || value === null) {
    return false;
  }
  if (readConnectivityErrorMeta(value).statusCode) {
    return false;
  }
  const code = extractCode(value) ?? "";
  const message: unknown = Reflect.get(value, "message");
  return (
    code === "NETWORK_ERROR" || NETWORK_MESSAGE_PATTERN.test(`${typeof message === "string" ? message : ""} ${code}`)
  );
}

export const isApiNetworkDown = (): boolean => down;

export function setApiNetworkDown(next: boolean): void {
  if (next === down) {
    return;
  }
  down = next;
  for (const listener of [...listeners]) {
    listener(next);
  }
}

/** Nothing means that an answer arrived, whatever it said. */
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
