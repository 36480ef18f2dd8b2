import { readField } from "../common/read-field";

/**
 * How an error is sent to the interface. A request's promise never rejects in the main process, it returns this
 * instead.
 */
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

export const isTarnivexIpcErrorEnvelope = (answer: unknown): answer is IpcErrorEnvelope =>
  typeof readField(readField(answer, TARNIVEX_IPC_ERROR_KEY), "code") === "string";
