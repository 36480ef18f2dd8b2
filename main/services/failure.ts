import { readField } from "@shared/common/read-field";
import { isServerUnreachableHttpStatus, resolveServerUnreachableMessage } from "@shared/errors/connectivity";
import { extractCode, extractDetails, readErrorMessage } from "@shared/errors/read-error";
import { DEFAULT_USER_ERROR_MESSAGE, getUserErrorMessage } from "@shared/errors/user-messages";
import type { IpcErrorPayload } from "@shared/ipc/envelope";
import { z } from "zod";
import { ApiClientError } from "../api/api-client-error";
import { CancelledError } from "../base/pending-slot";

const payload = (code: string, message: string, details?: Record<string, unknown>): IpcErrorPayload => ({
  code,
  message,
  ...(details && { details }),
});

function wordServiceFailure(failure: ApiClientError): IpcErrorPayload {
  const { code, statusCode, details, message } = failure;
  const unreachable = resolveServerUnreachableMessage({ code, statusCode });
  if (unreachable !== null) {
    return payload(isServerUnreachableHttpStatus(statusCode) ? "DATABASE_UNAVAILABLE" : code, unreachable, details);
  }
  return payload(code, getUserErrorMessage(code, { apiMessage: message }), details);
}

/** Whether an error comes from the operating system. Its text names files, and its code isn't one of the service's. */
const isSystemError = (failure: Error): boolean => typeof readField(failure, "syscall") === "string";

/** Converts any error into what the interface receives, with a message for the user. */
export function toAuthIpcError(failure: unknown): IpcErrorPayload {
  if (failure instanceof ApiClientError) {
    return wordServiceFailure(failure);
  }
  if (!(failure instanceof Error)) {
    return payload("INTERNAL_ERROR", DEFAULT_USER_ERROR_MESSAGE);
  }
  if (isSystemError(failure)) {
    console.error("[ipc handler]", failure);
    return payload("INTERNAL_ERROR", DEFAULT_USER_ERROR_MESSAGE);
  }
  const ownCode = extractCode(failure);
  const code = ownCode ?? "INTERNAL_ERROR";
  if (code === "INTERNAL_ERROR" && !(failure instanceof CancelledError)) {
    console.error("[ipc handler]", failure);
  }
  const message = readErrorMessage(failure) ?? "";
  if (ownCode !== null) {
    return payload(code, getUserErrorMessage(code, { apiMessage: message }), extractDetails(failure));
  }
  const worded = failure instanceof z.ZodError ? "" : message;
  return payload(code, worded || DEFAULT_USER_ERROR_MESSAGE, extractDetails(failure));
}

/** Validates arguments from the interface. The error lists the messages for each field. */
export function parseIpcPayload<Schema extends z.ZodType>(schema: Schema, value: unknown): z.output<Schema> {
  const checked = schema.safeParse(value);
  if (checked.success) {
    return checked.data;
  }
  const details: Record<string, string[]> = {};
  for (const issue of checked.error.issues) {
    const field = issue.path.join(".") || "_root";
    details[field] = [...(details[field] ?? []), issue.message];
  }
  throw Object.assign(new Error(getUserErrorMessage("VALIDATION_ERROR")), { code: "VALIDATION_ERROR", details });
}
