import {
  type AuthLoginResponse,
  isMfaRequiredLoginResponse,
  type LoginRequest,
  type RegisterRequest,
  toMfaChallenge,
} from "@shared/account/sign-in";
import type { AuthLoginResult } from "@shared/ipc/session";
import type { AuthSessionManager } from "./session";
import { clearTrustedDeviceToken, getTrustedDeviceToken, setTrustedDeviceToken } from "./trusted-devices";

/** What any way of signing in makes of the service's answer. */
export async function resolveAuthLoginResponse(
  session: AuthSessionManager,
  response: AuthLoginResponse,
): Promise<AuthLoginResult> {
  if (isMfaRequiredLoginResponse(response)) {
    return { status: "mfa_required", challenge: toMfaChallenge(response) };
  }
  await session.completeAuthenticatedLogin(response);
  return { status: "authenticated", ...session.getSession() };
}

export async function register(session: AuthSessionManager, payload: RegisterRequest): Promise<AuthLoginResult> {
  const tokens = await session.client.register(payload);
  return resolveAuthLoginResponse(session, { status: "authenticated", ...tokens });
}

export async function login(session: AuthSessionManager, payload: LoginRequest): Promise<AuthLoginResult> {
  const { email } = payload;
  const trustedDeviceToken = payload.trustedDeviceToken ?? (await getTrustedDeviceToken(email));
  const response = await session.client.login({ ...payload, ...(trustedDeviceToken && { trustedDeviceToken }) });
  if (isMfaRequiredLoginResponse(response) && trustedDeviceToken) {
    await clearTrustedDeviceToken(email);
  }
  const result = await resolveAuthLoginResponse(session, response);
  if (response.status === "authenticated" && response.trustedDeviceToken) {
    // Signed in is signed in. At worst the second factor is asked for again.
    await setTrustedDeviceToken(email, response.trustedDeviceToken).catch(() => {});
  }
  return result;
}
