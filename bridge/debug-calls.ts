import type { IpcErrorPayload } from "@shared/ipc/envelope";

/** Read once at the start. Without debugging, the bridge doesn't log or change any requests. */
export const isDebugging = process.env.TARNIVEX_DEBUG === "1";

interface IpcLogEntry {
  id: number;
  at: number;
  channel: string;
  durationMs: number;
  ok: boolean;
  errorCode?: string;
}

export const MAX_ENTRIES = 500;
let lastId = 0;
const log: IpcLogEntry[] = [];

export function recordIpcCall(channel: string, start: number, outcome: Pick<IpcLogEntry, "ok" | "errorCode">): void {
  if (!isDebugging) {
    return;
  }
  lastId += 1;
  const durationMs = Math.round((performance.now() - start) * 10) / 10;
  log.push({ id: lastId, at: Date.now(), channel, durationMs, ...outcome });
  log.splice(0, log.length - MAX_ENTRIES);
}

export const getIpcLog = (afterId = 0): IpcLogEntry[] => log.filter(({ id }) => id > afterId);

/** How a developer wants a request to be answered. */
export type Override =
  | { kind: "replace"; value: unknown }
  | { kind: "error"; code: string; message: string }
  | { kind: "patch"; fields: object }
  | { kind: "prepend"; field: string; items: unknown[] }
  | { kind: "addCount"; field: string; amount: number };

export const overrides = new Map<string, Override>();
export const injected = { latencyMs: 0, failRate: 0, offline: false };

const NEVER_INJECT = /^(debug|window|app|updater):|^(auth:getSession|sync:getStatus)$/;

const readRecord = (answer: unknown): Record<string, unknown> =>
  typeof answer === "object" && answer !== null && !Array.isArray(answer) ? { ...answer } : {};

async function applyDebugOverride(override: Override, send: () => Promise<unknown>): Promise<unknown> {
  if (override.kind === "replace") {
    return override.value;
  }
  if (override.kind === "error") {
    throw { code: override.code, message: override.message } satisfies IpcErrorPayload;
  }
  const answer = await send();
  const record = readRecord(answer);
  switch (override.kind) {
    case "patch":
      return { ...record, ...override.fields };
    case "prepend": {
      const list = record[override.field];
      return { ...record, [override.field]: [...override.items, ...(Array.isArray(list) ? list : [])] };
    }
    case "addCount": {
      const count = record[override.field];
      return { ...record, [override.field]: (typeof count === "number" ? count : 0) + override.amount };
    }
    default:
      return answer;
  }
}

/** All requests pass through here, so that a developer can delay them, let them fail or replace their answers. */
export async function debugIntercept(channel: string, send: () => Promise<unknown>): Promise<unknown> {
  if (!isDebugging || NEVER_INJECT.test(channel)) {
    return send();
  }
  if (injected.latencyMs > 0) {
    await new Promise((resolve) => setTimeout(resolve, injected.latencyMs));
  }
  if (injected.offline) {
    throw { code: "NETWORK_ERROR", message: "Debug: simulated offline." } satisfies IpcErrorPayload;
  }
  if (Math.random() < injected.failRate) {
    throw { code: "DEBUG_INJECTED_FAILURE", message: "Debug: injected failure." } satisfies IpcErrorPayload;
  }
  const override = overrides.get(channel);
  return override ? applyDebugOverride(override, send) : send();
}
