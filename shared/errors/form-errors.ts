import { msg } from "../i18n/msg";
import { getFieldErrors } from "./read-error";
import { getUserErrorMessage } from "./user-messages";

/** One message for each field of a form. */
export type FormFieldErrors = Readonly<Record<string, string>>;

export const SLUG_CONFLICT_NAME_FIELD_MESSAGE = msg("A team with this name already exists. Choose another name.");

/** Error codes that are always about one field. */
const API_CODE_FIELD_MAP: ReadonlyMap<string, string> = new Map([
  ["SLUG_ALREADY_EXISTS", "name"],
  ["EMAIL_DISPOSABLE", "email"],
  ["EMAIL_NOT_DELIVERABLE", "email"],
  ["PASSWORD_COMPROMISED", "password"],
  ["USERNAME_ALREADY_EXISTS", "username"],
  ["DISPLAY_NAME_NOT_ALLOWED", "displayName"],
  ["SLACK_CHANNEL_NOT_FOUND", "channelId"],
  ["SLACK_CHANNEL_NOT_JOINED", "channelId"],
  ["SLACK_DESTINATION_DUPLICATE", "channelId"],
  ["DISCORD_WEBHOOK_URL_INVALID", "webhookUrl"],
  ["DISCORD_WEBHOOK_UNREACHABLE", "webhookUrl"],
  ["DISCORD_WEBHOOK_DUPLICATE", "webhookUrl"],
]);

/** Keeps the first message of each field. */
export function normalizeFieldErrorMap(fields: Readonly<Record<string, readonly string[]>>): FormFieldErrors {
  const errors: Record<string, string> = {};
  for (const [field, [message]] of Object.entries(fields)) {
    if (message && field !== "slug") {
      errors[field] = message;
    }
  }
  // The slug is derived from the name, so its error is shown at the name.
  return fields.slug?.[0] ? { ...errors, name: SLUG_CONFLICT_NAME_FIELD_MESSAGE } : errors;
}

export interface ApiFailure {
  code?: string;
  message?: string;
  details?: unknown;
}

/** Returns null if the error isn't about a field. */
export function mapApiErrorToFormFields({ code = "", message, details }: ApiFailure): FormFieldErrors | null {
  const named = normalizeFieldErrorMap(getFieldErrors(details) ?? {});
  if (Object.keys(named).length > 0) {
    return named;
  }
  const field = API_CODE_FIELD_MAP.get(code);
  return field === undefined
    ? null
    : {
        [field]:
          code === "SLUG_ALREADY_EXISTS"
            ? SLUG_CONFLICT_NAME_FIELD_MESSAGE
            : getUserErrorMessage(code, { apiMessage: message }),
      };
}
