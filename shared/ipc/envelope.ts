import { readField } from "../common/read-field";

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

export const isTarnivexIpcErrorEnvelope = (answer: unknown): answer is IpcErrorEnvelope =>
  typeof readField(readField(answer, TARNIVEX_IPC_ERROR_KEY), "code") === "string";
