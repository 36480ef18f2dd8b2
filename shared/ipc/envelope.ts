/** A failure as it travels to the interface. A request itself never fails: its answer carries this instead. */
export interface IpcErrorPayload {
  code: string;
  message: string;
  details?: Record<string, unknown>;
}

export const TARNIVEX_IPC_ERROR_KEY = "__tarnivexIpcError";

export interface IpcErrorEnvelope {
  [TARNIVEX_IPC_ERROR_KEY]: IpcErrorPayload;
}

export const createTarnivexIpcErrorEnvelope = (payload: IpcErrorPayload): IpcErrorEnvelope => ({
  [TARNIVEX_IPC_ERROR_KEY]: payload,
});

export function isTarnivexIpcErrorEnvelope(answer: unknown): answer is IpcErrorEnvelope {
  const payload: unknown =
    typeof answer === "object" && answer !== null ? Reflect.get(answer, TARNIVEX_IPC_ERROR_KEY) : undefined;
  return typeof payload === "object" && payload !== null && typeof Reflect.get(payload, "code") === "string";
}
