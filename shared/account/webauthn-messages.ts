import { msg } from "../i18n/msg";

export const WEBAUTHN_FAILED_MESSAGE = msg("Passkey verification failed. Try again.");
export const WEBAUTHN_CANCELLED_MESSAGE = msg("Passkey sign-in was cancelled. Try again when you are ready.");
export const WEBAUTHN_TIMED_OUT_MESSAGE = msg(
  "Passkey sign-in timed out. Open Windows Security again and choose a passkey.",
);

/** Parts of error messages, in lower case, that mean that the user cancelled. */
const WEBAUTHN_CANCELLED_PATTERNS: readonly string[] = [
  "timed out or was not allowed",
  "notallowederror",
  "the operation was aborted",
  "user cancelled",
  "user canceled",
  "was cancelled",
  "was canceled",
  "privacy-considerations-client",
  "passkey window closed",
  "www.w3.org/tr/webauthn",
];

const WEBAUTHN_TIMED_OUT_PATTERNS: readonly string[] = ["timed out", "timeout"];

export function mapWebAuthnClientErrorMessage(raw: string | null | undefined): string {
  const message = raw?.trim() ?? "";
  const says = (pattern: string) => message.toLowerCase().includes(pattern);
  if (message === "") {
    return WEBAUTHN_FAILED_MESSAGE;
  }
  if (WEBAUTHN_CANCELLED_PATTERNS.some(says)) {
    return WEBAUTHN_CANCELLED_MESSAGE;
  }
  return WEBAUTHN_TIMED_OUT_PATTERNS.some(says) ? WEBAUTHN_TIMED_OUT_MESSAGE : message;
}
