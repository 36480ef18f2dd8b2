import { createTarnivexIpcErrorEnvelope, type IpcErrorEnvelope } from "@shared/ipc/envelope";
import type { OwnRequests, RequestGroup } from "@shared/ipc/requests";
import { ipcMain } from "electron";
import { toAuthIpcError } from "./failure";
import { noteIpcMetric } from "./ipc-metrics";
import { createRateLimitedError, isMainRateLimitBackoffActive, noteMainRateLimitedFromError } from "./rate-limit";

let onAccountSuspended: ((failure: unknown) => void) | null = null;

export function registerAccountSuspendedHandler(hook: typeof onAccountSuspended): void {
  onAccountSuspended = hook;
}

/** Runs a handler so that the request itself never fails: a failure is an answer like any other. */
export async function handleAuthIpc<Answer>(
  handler: () => Answer | Promise<Answer>,
): Promise<Answer | IpcErrorEnvelope> {
  if (isMainRateLimitBackoffActive()) {
    return createTarnivexIpcErrorEnvelope(toAuthIpcError(createRateLimitedError()));
  }
  try {
    return await handler();
  } catch (failure) {
    noteMainRateLimitedFromError(failure);
    const payload = toAuthIpcError(failure);
    if (payload.code === "ACCOUNT_SUSPENDED") {
      onAccountSuspended?.(failure);
    }
    return createTarnivexIpcErrorEnvelope(payload);
  }
}

/** Of a request that fails only the error's text crosses, with its type in front unless it has none. */
const withoutType = (failure: unknown): unknown =>
  failure instanceof Error ? Object.assign(new Error(failure.message, { cause: failure }), { name: "" }) : failure;

const interfacePages = new WeakSet<object>();

/** Requests carry the session, so only the interface's own page is answered, and none that shows a remote one. */
export function answerRequestsOf(page: object): void {
  interfacePages.add(page);
}

export function ipcHandle(channel: string, handler: (...args: unknown[]) => unknown): void {
  ipcMain.handle(channel, async ({ sender }, ...args: unknown[]) => {
    if (!interfacePages.has(sender)) {
      throw new Error(`Only the interface may ask for ${channel}`);
    }
    noteIpcMetric(channel);
    try {
      return await handler(...args);
    } catch (failure) {
      throw withoutType(failure);
    }
  });
}

/** A handler for every request of a group. Arguments come from the page, so each handler checks its own. */
export type Handlers<Group> = {
  readonly [Name in keyof Group]: Group[Name] extends (...args: infer Args) => infer Answer
    ? (
        ...args: { [Index in keyof Args]: unknown }
      ) => Answer | Awaited<Answer> | IpcErrorEnvelope | Promise<Awaited<Answer> | IpcErrorEnvelope>
    : never;
};

/** A group may be answered in several places, each by the handlers of its own part. */
export function handleRequests<Group extends keyof OwnRequests>(
  group: Group,
  handlers: Partial<Handlers<OwnRequests[Group]>>,
): void;
export function handleRequests(
  group: RequestGroup,
  handlers: Record<string, undefined | ((...args: unknown[]) => unknown)>,
) {
  for (const [name, handler] of Object.entries(handlers)) {
    if (handler) {
      ipcHandle(`${group}:${name}`, handler);
    }
  }
}
