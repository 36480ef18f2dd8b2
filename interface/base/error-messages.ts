import { mapWebAuthnClientErrorMessage } from "@shared/account/webauthn-messages";
import { normalizeAuthIpcError, SESSION_AUTH_CODES } from "@shared/errors/auth-error";
import {
  DEVICE_OFFLINE_USER_MESSAGE,
  NETWORK_UNREACHABLE_USER_MESSAGE,
  resolveServerUnreachableMessage,
  SERVER_UNAVAILABLE_USER_MESSAGE,
  SERVER_UNREACHABLE_WHILE_ONLINE_MESSAGE,
} from "@shared/errors/connectivity";
import {
  isOAuthPasswordRequiredApiMessage,
  resolveEmailAlreadyExistsMessage,
  resolveInvalidCredentialsMessage,
  resolveOAuthPasswordRequiredMessage,
} from "@shared/errors/sign-in-wording";
import { DEFAULT_USER_ERROR_MESSAGE, getUserErrorMessage } from "@shared/errors/user-messages";
import { i18n, t } from "./i18n";

const PLACEHOLDER_CODES = ["INTERNAL_ERROR", "REQUEST_FAILED"];

/** Matches only messages from or about an authenticator, since other things time out and are cancelled too. */
const PASSKEY_FAILURE =
  /passkey|timed out or was not allowed|notallowederror|privacy-considerations-client|w3\.org\/tr\/webauthn/i;

/** The message to show for any error, in English. */
export function resolveEnglishErrorMessage(failure: unknown, fallback = ""): string {
  const { code, message, details } = normalizeAuthIpcError(failure);
  const specific =
    resolveServerUnreachableMessage({ code }) ??
    resolvePasskeyMessage(message) ??
    resolveCodeSpecificMessage(code, details, message);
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

/**
 * Translates an error message. The service's own messages, and those that contain a name, are in no catalog and stay as
 * they are.
 */
export const translateErrorMessage = (message: string): string => (i18n.exists(message) ? t(message) : message);

export const resolveErrorMessage = (failure: unknown, fallback?: string): string =>
  translateErrorMessage(resolveEnglishErrorMessage(failure, fallback));

function resolvePasskeyMessage(message: string): string | null {
  const worded = PASSKEY_FAILURE.test(message) ? mapWebAuthnClientErrorMessage(message) : message;
  return worded === message ? null : worded;
}

export function resolveCodeSpecificMessage(code: string, details?: unknown, message?: string): string | null {
  if (code === "INVALID_CREDENTIALS") {
    return resolveInvalidCredentialsMessage(details);
  }
  if (code === "EMAIL_ALREADY_EXISTS") {
    return resolveEmailAlreadyExistsMessage(details);
  }
  return code === "OAUTH_LINK_PASSWORD_REQUIRED" || isOAuthPasswordRequiredApiMessage(message)
    ? resolveOAuthPasswordRequiredMessage(details)
    : null;
}

/** Whether the user has to sign in again, instead of just trying again. */
export const isSessionAuthError = (failure: unknown): boolean =>
  SESSION_AUTH_CODES.has(normalizeAuthIpcError(failure).code);

const CONNECTIVITY_MESSAGES = [
  DEVICE_OFFLINE_USER_MESSAGE,
  SERVER_UNAVAILABLE_USER_MESSAGE,
  SERVER_UNREACHABLE_WHILE_ONLINE_MESSAGE,
  NETWORK_UNREACHABLE_USER_MESSAGE,
];

/** Whether the window's banner already shows this message. Accepts translated messages. */
export const isConnectivityUserMessage = (message: string | null | undefined): boolean =>
  CONNECTIVITY_MESSAGES.some((known) => [known, t(known)].includes(message?.trim() ?? ""));
