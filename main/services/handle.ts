import { createTarnivexIpcErrorEnvelope, type IpcErrorEnvelope } from "@shared/ipc/envelope";
import type { OwnRequests, RequestGroup } from "@shared/ipc/requests";
import { ipcMain } from "electron";
import { toAuthIpcError } from "./failure";
import { createRateLimitedError, isMainRateLimitBackoffActive, noteMainRateLimitedFromError } from "./rate-limit";

let onAccountSuspended: ((details: Record<string, unknown> | undefined) => void) | null = null;

export function registerAccountSuspendedHandler(hook: typeof onAccountSuspended): void {
  onAccountSuspended = hook;
}

/** Runs a handler so that the request itself never fails: a failure is an answer like any other. */
export async function handleAuthIpc<Answer>(
  handler: () => Answer | Promise<Answer>,
  options: { allowDuringBackoff?: boolean } = {},
): Promise<Answer | IpcErrorEnvelope> {
  if (isMainRateLimitBackoffActive() && !options.allowDuringBackoff) {
    return createTarnivexIpcErrorEnvelope(toAuthIpcError(createRateLimitedError()));
  }
  try {
    return await handler();
  } catch (failure) {
    noteMainRateLimitedFromError(failure);
    const payload = toAuthIpcError(failure);
    if (payload.code === "ACCOUNT_SUSPENDED") {
      onAccountSuspended?.(payload.details);
    }
    return createTarnivexIpcErrorEnvelope(payload);
  }
}

export function ipcHandle(channel: string, handler: (...args: unknown[]) => unknown): void {
  ipcMain.handle(channel, (_event, ...args: unknown[]) => handler(...args));
}

/** A handler for every request of a group. Arguments come from the page, so each handler checks its own. */
export type Handlers<Group> = {
  readonly [Name in keyof Group]: Group[Name] extends (...args: infer Args) => infer Answer
    ? (
        ...args: { [Index in keyof Args]: unknown }
      ) => Answer | Awaited<Answer> | IpcErrorEnvelope | Promise<Awaited<Answer> | IpcErrorEnvelope>
    : never;
};

export function handleRequests<Group extends keyof OwnRequests>(
  group: Group,
  handlers: Handlers<OwnRequests[Group]>,
): void;
export function handleRequests(group: RequestGroup, handlers: Record<string, (...args: unknown[]) => unknown>): void {
  for (const [name, handler] of Object.entries(handlers)) {
    ipcHandle(`${group}:${name}`, handler);
  }
}
