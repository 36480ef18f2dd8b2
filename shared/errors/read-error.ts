import { fieldsOf, isRecord, readField } from "../common/read-field";

/** These functions read fields of a caught error, which may have any type. */

export function extractCode(error: unknown): string | null {
  const code = readField(error, "code");
  return typeof code === "string" ? code : null;
}

export function extractDetails(error: unknown): Record<string, unknown> | undefined {
  const details = readField(error, "details");
  return isRecord(details) ? { ...details } : undefined;
}

export function readErrorMessage(error: unknown): string | null {
  const message = readField(error, "message");
  return typeof message === "string" && message.trim() !== "" ? message.trim() : null;
}

/** The messages for single fields in the details of an error. Empty if there are none. */
export function getFieldErrors(details: unknown): Record<string, string[]> | null {
  const fields: Record<string, string[]> = {};
  for (const [name, value] of Object.entries(fieldsOf(details))) {
    const messages: unknown[] = Array.isArray(value) ? value : [value];
    if (messages.every((message) => typeof message === "string")) {
      fields[name] = messages;
    }
  }
  return Object.keys(fields).length > 0 ? fields : null;
}

export interface ConnectivityErrorMeta {
  code?: string;
  /** The HTTP status, or 0 if there was no answer. */
  statusCode?: number;
}

export function readConnectivityErrorMeta(error: unknown): ConnectivityErrorMeta {
  const code = extractCode(error);
  const statusCode = readField(error, "statusCode");
  return {
    ...(code !== null && { code }),
    ...(typeof statusCode === "number" && Number.isFinite(statusCode) && { statusCode }),
  };
}
