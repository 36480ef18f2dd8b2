/*
 * Maps the credential from Apple's dialog to the sign-in request, and tells a cancelled dialog
 * from a real failure. The mapping throws if there is no identity token, so its callers have to
 * handle an error even after the dialog has succeeded.
 */
import type { OAuthAppleRequest, OAuthPlatform } from "./oauth";

export const APPLE_SIGN_IN_CANCELLED_MESSAGE = "Sign-in was cancelled.";
export const APPLE_SIGN_IN_UNAVAILABLE_MESSAGE = "Sign in with Apple is not available on this device.";

/** The result of the operating system's sign-in dialog. It only contains the name at the very first sign-in. */
export interface AppleCredential {
  identityToken: string | null;
  authorizationCode: string | null;
  fullName: { givenName: string | null; familyName: string | null } | null;
}

/**
 * Makes blank values undefined, so that they count as not given: " Åsa " gives "Åsa", but " " and
 * null give undefined.
 */
const filled = (value: string | null | undefined): string | undefined => value?.trim() || undefined;

export function mapAppleCredentialToRequest(
  { identityToken, authorizationCode, fullName }: AppleCredential,
  platform: OAuthPlatform,
): OAuthAppleRequest {
  if (!identityToken) {
    throw new Error("Apple did not return an identity token.");
  }
  const givenName = filled(fullName?.givenName);
  const familyName = filled(fullName?.familyName);
  return {
    identityToken,
    platform,
    authorizationCode: filled(authorizationCode),
    fullName: givenName || familyName ? { givenName, familyName } : undefined,
  };
}

const CANCELLED_CODES = ["ERR_REQUEST_CANCELED", "ERR_CANCELED", "1000"];

export function isAppleSignInCancelledError(error: unknown): boolean {
  if (typeof error !== "object" || error === null) {
    return false;
  }
  // `String` lets the number 1000 match "1000". A missing code becomes "undefined", which isn't in
  // the list.
  const code = String(Reflect.get(error, "code"));
  // The pattern covers both spellings, "canceled" and "cancelled", and so also an error with the
  // message `APPLE_SIGN_IN_CANCELLED_MESSAGE`.
  return CANCELLED_CODES.includes(code) || /cancel/i.test(String(Reflect.get(error, "message")));
}
