/*
 * Chooses the message to show when a request for a verification e-mail, an e-mail change or a
 * password reset has failed. Each function tries its sources from specific to general: wording for
 * the error's code, then the error's own message, then a fixed sentence. The password reset first
 * checks whether the server could be reached at all. The chain relies on null or undefined for
 * "nothing to say", so an empty string would end it.
 */
import { msg } from "../i18n/msg";
import { resolveServerUnreachableMessage } from "./connectivity";
import { extractCode, readConnectivityErrorMeta, readErrorMessage } from "./read-error";
import { DEFAULT_USER_ERROR_MESSAGE, getUserErrorMessage } from "./user-messages";

/** Messages for requests for an account e-mail that failed. */

type Wording = ReadonlyMap<string | null, string>;

/** Codes for which the general message is used. */
const usual = (...codes: string[]): [string, string][] => codes.map((code) => [code, getUserErrorMessage(code)]);

const WHILE_IMPERSONATING = "You cannot resend verification email while impersonating another account.";
const NO_VERIFICATION =
  "Email verification is not available on this server. Confirm the VPS deploy includes verification endpoints and restart the desktop app.";
const NO_PASSWORD_RESET =
  "Password reset is not available on this server. Confirm the VPS deploy includes forgot-password and try again.";

/**
 * An entry here hides the error's own message. An error with the code FORBIDDEN and the message
 * "No" is therefore explained by the impersonation.
 */
const VERIFICATION_WORDING: Wording = new Map([
  ...usual("EMAIL_ALREADY_VERIFIED", "UNAUTHORIZED", "TOKEN_EXPIRED"),
  ["NOT_FOUND", NO_VERIFICATION],
  ["REQUEST_FAILED", NO_VERIFICATION],
  [
    "INTERNAL_ERROR",
    "The server could not send the verification email. Check VPS SMTP configuration or try again shortly.",
  ],
  ["FORBIDDEN", WHILE_IMPERSONATING],
  ["INSUFFICIENT_PERMISSIONS", WHILE_IMPERSONATING],
]);

/**
 * These codes get their general message even if the error brings its own. Other codes show what
 * the error says.
 */
const EMAIL_CHANGE_WORDING: Wording = new Map(
  usual(
    "RATE_LIMITED",
    "EMAIL_NOT_VERIFIED",
    "EMAIL_CHANGE_NOT_ALLOWED",
    "EMAIL_CHANGE_PENDING",
    "FORBIDDEN",
    "UNAUTHORIZED",
    "TOKEN_EXPIRED",
  ),
);

const PASSWORD_RESET_WORDING: Wording = new Map([
  ["NOT_FOUND", NO_PASSWORD_RESET],
  ["REQUEST_FAILED", NO_PASSWORD_RESET],
  ["INTERNAL_ERROR", "The server could not send the reset email. Check VPS SMTP configuration or try again shortly."],
]);

/** Returns the error's own message, unless it is too general. An older main process doesn't know the request. */
function ownWords(error: unknown, restart: string): string | null {
  const message = readErrorMessage(error);
  // Electron rejects a call with this text if no handler is registered for the channel. The
  // channel name follows it and other text may precede it, so it is searched for instead of
  // compared.
  if (message?.includes("No handler registered")) {
    return restart;
  }
  // Null makes the caller go on to its fixed sentence, which at least names the request that
  // failed.
  return message === DEFAULT_USER_ERROR_MESSAGE ? null : message;
}

/**
 * An error without a code finds nothing in the map, and so moves on to its own message.
 */
export const resolveEmailVerificationSendErrorMessage = (error: unknown): string =>
  VERIFICATION_WORDING.get(extractCode(error)) ??
  ownWords(error, "Restart the desktop app to load the verification email update.") ??
  msg("Could not send verification email. Try again.");

export const resolveRequestEmailChangeErrorMessage = (error: unknown): string =>
  EMAIL_CHANGE_WORDING.get(extractCode(error)) ??
  readErrorMessage(error) ??
  msg("Could not start email change. Try again.");

export function resolveForgotPasswordErrorMessage(error: unknown): string {
  const code = extractCode(error);
  // Comes before the codes, because an unreachable server explains the failure better:
  // RATE_LIMITED with status 503 is reported as an unavailable server.
  const unreachable = resolveServerUnreachableMessage(readConnectivityErrorMeta(error));
  if (unreachable) {
    return unreachable;
  }
  if (code === "RATE_LIMITED" || code === "VALIDATION_ERROR") {
    return getUserErrorMessage(code);
  }
  // These messages mean that the client could not read the answer, so the service has the request but failed.
  if (["Request failed", "Unexpected response from server"].includes(readErrorMessage(error) ?? "")) {
    // Has to come before the map, where REQUEST_FAILED would claim that the server doesn't offer
    // password resets.
    return msg(
      "The server could not complete the password reset request. Check VPS SMTP configuration or try again shortly.",
    );
  }
  // REQUEST_FAILED gets here only with some other message, such as the general one, and is then
  // explained as a missing feature.
  return (
    PASSWORD_RESET_WORDING.get(code) ??
    ownWords(error, "Restart the desktop app and try again.") ??
    msg("Could not send reset instructions. Try again.")
  );
}
