import { passkeyPayload } from "@shared/account/sign-in";
import { email, text } from "@shared/common/fields";
import { msg } from "@shared/i18n/msg";
import type { AuthLoginResult } from "@shared/ipc/session";
import { z } from "zod";
import { ApiClientError } from "../api/api-client-error";
import { getApiBaseUrl } from "../api/base-url";
import { runWebAuthnBridge } from "./passkey-bridge";
import { deriveDefaultWebAuthnBridgeUrl } from "./passkey-links";
import type { AuthSessionManager } from "./session";
import { resolveAuthLoginResponse, verifyMfa } from "./sign-in";

export const webauthnMfaPayloadSchema = z.object({
  challengeId: text(1),
  webauthnOptions: passkeyPayload.nullish(),
  trustDevice: z.boolean().optional(),
  /** The account for which this device will be trusted. */
  accountEmail: email.optional(),
});
type WebAuthnMfaPayload = z.output<typeof webauthnMfaPayloadSchema>;

/** Asks the user for a passkey during a sign-in. */
async function proveWithPasskey(
  { client }: AuthSessionManager,
  ids: { challengeId: string } | { loginChallengeId: string },
  /** Used when the service gives no token for its own passkey page. */
  { webauthnOptions, bridgeUrl }: Pick<WebAuthnMfaPayload, "webauthnOptions"> & { bridgeUrl: string },
): Promise<Record<string, unknown>> {
  const isWholeSignIn = "loginChallengeId" in ids;
  const granted = await client
    .getWebAuthnLoginCeremonyToken({ mode: "authenticate", ...ids })
    .catch((failure: unknown) => {
      if (!webauthnOptions || Object.keys(webauthnOptions).length === 0) {
        throw isWholeSignIn ? new Error(msg("Passkey sign-in could not start.")) : failure;
      }
      return { bridgeUrl, webauthnOptions };
    });
  return runWebAuthnBridge({
    ...granted,
    mode: "authenticate",
    challengeId: isWholeSignIn ? ids.loginChallengeId : ids.challengeId,
  });
}

export async function loginWithPasskey(session: AuthSessionManager): Promise<AuthLoginResult> {
  const { loginChallengeId, ...fallback } = await session.client.getWebAuthnPasswordlessLoginOptions();
  const credential = await proveWithPasskey(session, { loginChallengeId }, fallback);
  const response = await session.client.completeWebAuthnPasswordlessLogin({ loginChallengeId, credential });
  return resolveAuthLoginResponse(session, response);
}

export async function verifyMfaWithWebAuthn(
  session: AuthSessionManager,
  { challengeId, webauthnOptions, trustDevice, accountEmail }: WebAuthnMfaPayload,
): Promise<AuthLoginResult> {
  const bridgeUrl = deriveDefaultWebAuthnBridgeUrl(getApiBaseUrl());
  const credential = await proveWithPasskey(session, { challengeId }, { webauthnOptions, bridgeUrl });
  const answer = { challengeId, method: "webauthn", credential, ...(trustDevice && { trustDevice }) } as const;
  return verifyMfa(session, answer, accountEmail);
}

const requestNewPasskey = (session: AuthSessionManager) =>
  session.withAuthenticatedRequest(() => session.client.getWebAuthnCeremonyToken({ mode: "register" }));

export async function registerPasskey(session: AuthSessionManager, name: string) {
  const { token, bridgeUrl } = await requestNewPasskey(session);
  const credential = await runWebAuthnBridge({ mode: "register", token, bridgeUrl });
  return session.withAuthenticatedRequest(() => session.client.registerWebAuthnPasskey({ name, credential }));
}

export async function probeWebAuthnAvailability(session: AuthSessionManager): Promise<boolean> {
  try {
    await requestNewPasskey(session);
    return true;
  } catch (failure) {
    if (failure instanceof ApiClientError && failure.code === "WEBAUTHN_NOT_CONFIGURED") {
      return false;
    }
    throw failure;
  }
}
