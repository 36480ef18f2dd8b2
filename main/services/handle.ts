import { createTarnivexIpcErrorEnvelope, type IpcErrorEnvelope } from "@shared/ipc/envelope";
import type { OwnRequests, RequestGroup } from "@shared/ipc/requests";
import { answerChannel, isInterfacePage } from "./channels";
import { toAuthIpcError } from "./failure";
import { noteIpcMetric } from "./ipc-metrics";
import { createRateLimitedError, isMainRateLimitBackoffActive, noteMainRateLimitedFromError } from "./rate-limit";

let onAccountSuspended: ((failure: unknown) => void) | null = null;

export function registerAccountSuspendedHandler(hook: typeof onAccountSuspended): void {
  onAccountSuspended = hook;
}

/** Runs a handler and returns errors as values, because Electron would only pass on the text of a thrown error. */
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

/** Electron puts an error's type in front of its text, unless the type is empty. */
const withoutType = (failure: unknown): unknown =>
  failure instanceof Error ? Object.assign(new Error(failure.message, { cause: failure }), { name: "" }) : failure;

export function ipcHandle(channel: string, handler: (...args: unknown[]) => unknown): void {
  answerChannel(channel, async ({ sender }, ...args: unknown[]) => {
    if (!isInterfacePage(sender)) {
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

/** Handlers for all requests of a group. Arguments come from the page, so each handler checks them. */
export type Handlers<Group> = {
  readonly [Name in keyof Group]: Group[Name] extends (...args: infer Args) => infer Answer
    ? (
        ...args: { [Index in keyof Args]: unknown }
      ) => Answer | Awaited<Answer> | IpcErrorEnvelope | Promise<Awaited<Answer> | IpcErrorEnvelope>
    : never;
};

/** Registers handlers for some or all requests of a group. */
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
