import { fieldsOf, isRecord, readField } from "../common/read-field";

/** What any thrown value says of itself. Nothing here trusts the value to be an error object. */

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

/** The messages that a failure's details hold for single fields. Details of another kind hold none. */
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
  /** The HTTP status of the failed request, 0 when no answer came. */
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
