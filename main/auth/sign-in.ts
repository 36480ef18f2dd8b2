import type { MfaVerifyRequest } from "@shared/account/mfa";
import {
  type AuthLoginResponse,
  isMfaRequiredLoginResponse,
  type LoginRequest,
  type RegisterRequest,
  toMfaChallenge,
} from "@shared/account/sign-in";
import type { AuthLoginResult, AuthSessionSnapshot } from "@shared/ipc/session";
import type { AuthSessionManager } from "./session";
import {
  clearTrustedDeviceToken,
  getTrustedDeviceToken,
  MFA_DEVICE_LABEL,
  rememberTrustedDevice,
} from "./trusted-devices";

/** Handles the service's answer to a sign-in of any kind. */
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

/** Switches to another saved account. If that fails, the present user stays signed in. */
export async function switchAccount(session: AuthSessionManager, userId: string): Promise<AuthSessionSnapshot> {
  try {
    await session.resumeAccount(userId);
  } catch (failure) {
    session.emitSessionChange("sync", { restartSync: false });
    throw failure;
  }
  return session.getSession();
}

export async function login(session: AuthSessionManager, payload: LoginRequest): Promise<AuthLoginResult> {
  const { email } = payload;
  const trustedDeviceToken = payload.trustedDeviceToken ?? (await getTrustedDeviceToken(email));
  const response = await session.client.login({ ...payload, ...(trustedDeviceToken && { trustedDeviceToken }) });
  if (isMfaRequiredLoginResponse(response) && trustedDeviceToken) {
    await clearTrustedDeviceToken(email);
  }
  const result = await resolveAuthLoginResponse(session, response);
  if (response.status === "authenticated") {
    await rememberTrustedDevice(email, response.trustedDeviceToken);
  }
  return result;
}

/** Sends the second factor of a sign-in of any kind. */
export async function verifyMfa(
  session: AuthSessionManager,
  payload: MfaVerifyRequest,
  accountEmail?: string,
): Promise<AuthLoginResult> {
  const { trustedDeviceToken, ...tokens } = await session.client.verifyMfa(
    payload.trustDevice ? { ...payload, deviceLabel: payload.deviceLabel ?? MFA_DEVICE_LABEL } : payload,
  );
  const { email } = await session.completeAuthenticatedLogin(tokens);
  await rememberTrustedDevice(accountEmail ?? email, trustedDeviceToken);
  return { status: "authenticated", ...session.getSession() };
}
