import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveServerUnreachableMessage } from "@shared/errors/connectivity";
import { resolveEmailAlreadyExistsMessage, resolveInvalidCredentialsMessage } from "@shared/errors/sign-in-wording";
import { DEFAULT_USER_ERROR_MESSAGE, getUserErrorMessage } from "@shared/errors/user-messages";
import { t } from "./i18n";

const PLACEHOLDER_CODES = ["INTERNAL_ERROR", "REQUEST_FAILED"];

/** The one sentence to show for any failure. */
export function resolveEnglishErrorMessage(failure: unknown, fallback = ""): string {
  const { code, message, details } = normalizeAuthIpcError(failure);
  const specific = resolveServerUnreachableMessage({ code }) ?? resolveCodeSpecificMessage(code, details);
  if (specific) {
    return specific;
  }
  const ownFallback = fallback.trim();
  if (message === DEFAULT_USER_ERROR_MESSAGE && PLACEHOLDER_CODES.includes(code) && ownFallback) {
    return ownFallback;
  }
  const known = getUserErrorMessage(code, { apiMessage: message, fallback });
  if (known !== DEFAULT_USER_ERROR_MESSAGE) {
    return known;
  }
  return message !== DEFAULT_USER_ERROR_MESSAGE ? message : ownFallback || message;
}

export const resolveErrorMessage = (failure: unknown, fallback?: string): string =>
  t(resolveEnglishErrorMessage(failure, fallback));

function resolveCodeSpecificMessage(code: string, details: unknown): string | null {
  switch (code) {
    case "INVALID_CREDENTIALS":
      return resolveInvalidCredentialsMessage(details);
    case "EMAIL_ALREADY_EXISTS":
      return resolveEmailAlreadyExistsMessage(details);
    default:
      return null;
  }
}
