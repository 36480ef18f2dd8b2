import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { DEVICE_OFFLINE_USER_MESSAGE } from "@shared/errors/connectivity";
import { createBackoffClock } from "@shared/errors/rate-limit";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { type IpcErrorPayload, isTarnivexIpcErrorEnvelope, TARNIVEX_IPC_ERROR_KEY } from "@shared/ipc/envelope";
import type { PushChannel, Pushes, Unsubscribe } from "@shared/ipc/pushes";
import { REQUEST_NAMES } from "@shared/ipc/request-names";
import type { Remote, RequestGroup, Requests } from "@shared/ipc/requests";
import { ipcRenderer } from "electron/renderer";
import { debugIntercept, recordIpcCall } from "./debug-calls";
import { unpackFile } from "./files";
import { OFFLINE_SAFE_CHANNELS, RATE_LIMIT_EXEMPT_CHANNELS } from "./gates";

const backoff = createBackoffClock();
export const noteBridgeRateLimitUntil = (untilMs: number): boolean => backoff.extendTo(untilMs);

function throwIfBridgeOffline(channel: string): void {
  if (channel.startsWith("window:") || OFFLINE_SAFE_CHANNELS.has(channel) || navigator.onLine !== false) {
    return;
  }
  throw { code: "NETWORK_ERROR", message: DEVICE_OFFLINE_USER_MESSAGE } satisfies IpcErrorPayload;
}

function throwIfBridgeRateLimited(channel: string): void {
  if (RATE_LIMIT_EXEMPT_CHANNELS.has(channel) || !backoff.isActive()) {
    return;
  }
  throw {
    code: "RATE_LIMITED",
    message: getUserErrorMessage("RATE_LIMITED"),
    details: { retryAfterSeconds: backoff.remainingSeconds() },
  } satisfies IpcErrorPayload;
}

/** Rejects with a plain object, because only the message of an error object would reach the page. */
export async function invokeIpc(channel: string, ...args: unknown[]): Promise<unknown> {
  const start = performance.now();
  try {
    throwIfBridgeOffline(channel);
    throwIfBridgeRateLimited(channel);
    const answer = await debugIntercept(channel, async () =>
      ipcRenderer.invoke(channel, ...(await unpackFile(channel, args))),
    );
    if (isTarnivexIpcErrorEnvelope(answer)) {
      throw answer[TARNIVEX_IPC_ERROR_KEY];
    }
    recordIpcCall(channel, start, { ok: true });
    return answer;
  } catch (failure) {
    const { code, message, details } = normalizeAuthIpcError(failure);
    recordIpcCall(channel, start, { ok: false, errorCode: code });
    throw { code, message, ...(details && { details }) } satisfies IpcErrorPayload;
  }
}

/** The functions for the requests of one group. */
export function requests<Group extends RequestGroup>(group: Group): Remote<Requests[Group]>;
export function requests(group: RequestGroup): object {
  return Object.fromEntries(
    Object.keys(REQUEST_NAMES[group]).map((name) => [
      name,
      (...args: unknown[]) => invokeIpc(`${group}:${name}`, ...args),
    ]),
  );
}

export function subscribe<Channel extends PushChannel>(
  channel: Channel,
  listener: (payload: Pushes[Channel]) => void,
): Unsubscribe {
  const receive = (_event: unknown, payload: Pushes[Channel]) => listener(payload);
  ipcRenderer.on(channel, receive);
  return () => {
    ipcRenderer.removeListener(channel, receive);
  };
}
