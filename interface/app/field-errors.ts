import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { resolveErrorMessage } from "./error-messages";

/** One message for each field of a form; `__general__` belongs to none. */
export type FieldErrors = Readonly<Record<string, string>>;

/** Codes that by their nature concern one field. */
const API_CODE_FIELD_MAP: Readonly<Record<string, string>> = {
  EMAIL_DISPOSABLE: "email",
  EMAIL_NOT_DELIVERABLE: "email",
  PASSWORD_COMPROMISED: "password",
};

export function mapApiErrorToFields(
  failure: unknown,
  fallback = "Check the highlighted fields and try again.",
): FieldErrors {
  const { code, message, details } = normalizeAuthIpcError(failure);
  const named = firstMessages(details);
  if (Object.keys(named).length > 0) {
    return named;
  }
  const field = API_CODE_FIELD_MAP[code];
  return field
    ? { [field]: getUserErrorMessage(code, { apiMessage: message }) }
    : { __general__: resolveErrorMessage(failure, fallback) };
}

/** A field's details are its messages, or its one message. Other details say nothing about fields. */
function firstMessages(details: Record<string, unknown> = {}): FieldErrors {
  const messages: Record<string, string> = {};
  for (const [field, value] of Object.entries(details)) {
    const first: unknown = Array.isArray(value) ? value[0] : value;
    if (typeof first === "string" && first !== "") {
      messages[field] = first;
    }
  }
  return messages;
}
