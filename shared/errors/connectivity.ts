import { msg } from "../i18n/msg";
import { type ConnectivityErrorMeta, extractCode, readConnectivityErrorMeta } from "./read-error";

export const SERVER_UNREACHABLE_HTTP_STATUSES: readonly number[] = [502, 503, 504];

// Screens compare these messages character by character, so change them with care.
export const SERVER_UNAVAILABLE_USER_MESSAGE = msg(
  "Tarnivex is temporarily unavailable. The server may be down or restarting — try again in a few minutes.",
);
export const DEVICE_OFFLINE_USER_MESSAGE = msg(
  "You're offline. No internet connection was detected on this device — reconnect Wi‑Fi or ethernet, then try again.",
);
export const SERVER_UNREACHABLE_WHILE_ONLINE_MESSAGE = msg(
  "Can't reach Tarnivex right now. Your device is online, so this is usually a temporary server or network issue — try again in a moment.",
);
export const NETWORK_UNREACHABLE_USER_MESSAGE = msg(
  "Could not reach Tarnivex. Check your internet connection and try again.",
);

/** Returns null in the main process, which doesn't know whether the device is online. */
export function readDeviceOnlineFlag(): boolean | null {
  const flag: unknown = Reflect.get(Reflect.get(globalThis, "navigator") ?? {}, "onLine");
  return typeof flag === "boolean" ? flag : null;
}

export const isDeviceOnline = readDeviceOnlineFlag;

export function isServerUnreachableHttpStatus(statusCode: number | null | undefined): boolean {
  return typeof statusCode === "number" && SERVER_UNREACHABLE_HTTP_STATUSES.includes(statusCode);
}

interface NetworkMessageOptions {
  deviceOnline?: boolean | null;
}

export function resolveNetworkErrorMessage(options: NetworkMessageOptions = {}): string {
  const online = options.deviceOnline ?? isDeviceOnline();
  if (online === null) {
    return NETWORK_UNREACHABLE_USER_MESSAGE;
  }
  return online ? SERVER_UNREACHABLE_WHILE_ONLINE_MESSAGE : DEVICE_OFFLINE_USER_MESSAGE;
}

export function resolveServerUnreachableMessage(
  meta: ConnectivityErrorMeta,
  options?: NetworkMessageOptions,
): string | null {
  if (meta.code === "DATABASE_UNAVAILABLE" || isServerUnreachableHttpStatus(meta.statusCode)) {
    return SERVER_UNAVAILABLE_USER_MESSAGE;
  }
  return meta.code === "NETWORK_ERROR" ? resolveNetworkErrorMessage(options) : null;
}

export function isServerUnreachableError(error: unknown): boolean {
  return resolveServerUnreachableMessage(readConnectivityErrorMeta(error)) !== null;
}

/**
 * Whether the service may be well again a moment later: it can't be reached, it has failed, or something else, such as
 * a portal of the network, has answered for it.
 */
export const isServiceInTrouble = (error: unknown): boolean =>
  isServerUnreachableError(error) || ["INTERNAL_ERROR", "REQUEST_FAILED"].includes(extractCode(error) ?? "");
