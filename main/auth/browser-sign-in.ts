import { normalizeTarnivexPath } from "@shared/account/impersonation";
import type { OAuthProvider } from "@shared/account/oauth-providers";
import { type AuthLoginResponse, isMfaRequiredLoginResponse } from "@shared/account/sign-in";
import { msg } from "@shared/i18n/msg";
import { buildApiOriginRedirectUri } from "@shared/integrations/connect";
import type { AuthLoginResult } from "@shared/ipc/session";
import { getApiBaseUrl } from "../api/base-url";
import { focusMainWindow } from "../base/main-window";
import { createPendingSlot } from "../base/pending-slot";
import { openOAuthExternalBrowser } from "./browser-handoff";
import { type CallbackResult, type CodeParams, readCodeCallback, settleWithCallback } from "./callback-link";
import type { AuthSessionManager } from "./session";
import { resolveAuthLoginResponse } from "./sign-in";
import { clearLastTrustedDeviceToken, getLastTrustedDeviceToken, rememberTrustedDevice } from "./trusted-devices";

const OAUTH_FLOW_TIMEOUT_MS = 300_000;
const OAUTH_SIGN_IN_CANCELLED_MESSAGE = "OAuth sign-in was cancelled.";

const OAUTH_REDIRECT_URI = "tarnivex://auth/callback";
const OAUTH_REDIRECT_PATH = "/auth/callback";

const pendingSignIn = createPendingSlot<CodeParams>({
  cancelled: OAUTH_SIGN_IN_CANCELLED_MESSAGE,
  timedOut: msg("OAuth sign-in timed out. Please try again."),
});

export const cancelActiveOAuthFlow = pendingSignIn.cancel;

/** Google and Apple only redirect to web addresses, so the service passes their answer on to the client. */
const resolveDesktopOAuthRedirectUri = (provider: OAuthProvider): string =>
  provider === "microsoft" ? OAUTH_REDIRECT_URI : buildApiOriginRedirectUri(getApiBaseUrl(), OAUTH_REDIRECT_PATH);

/** The provider's answer, or null for any other link. */
export function parseOAuthCallbackUrl(address: string): CallbackResult<CodeParams> | null {
  if (!URL.canParse(address)) {
    return null;
  }
  const url = new URL(address);
  const isCallback =
    ["auth", "auth/callback"].includes(normalizeTarnivexPath(url) ?? "") ||
    (url.protocol === "http:" && url.hostname === "127.0.0.1" && url.pathname === OAUTH_REDIRECT_PATH);
  return isCallback ? readCodeCallback(url.searchParams) : null;
}

export const deliverOAuthCallbackUrl = (address: string): boolean =>
  settleWithCallback(pendingSignIn, parseOAuthCallbackUrl(address), {
    cancelled: OAUTH_SIGN_IN_CANCELLED_MESSAGE,
  });

export async function loginWithOAuth(session: AuthSessionManager, provider: OAuthProvider): Promise<AuthLoginResult> {
  const redirectUri = resolveDesktopOAuthRedirectUri(provider);
  const { authorizationUrl, state } = await session.client.startOAuth({ provider, redirectUri, platform: "desktop" });
  const { code } = await openOAuthExternalBrowser(pendingSignIn, {
    address: authorizationUrl,
    state,
    timeoutMs: OAUTH_FLOW_TIMEOUT_MS,
  });
  focusMainWindow();
  return completeProviderSignIn(session, (trustedDevice) =>
    session.client.completeOAuth({ provider, code, state, redirectUri, ...trustedDevice }),
  );
}

/** The account isn't known before the sign-in, so the device's latest trust token is sent. */
export async function completeProviderSignIn(
  session: AuthSessionManager,
  send: (trustedDevice: { trustedDeviceToken?: string }) => Promise<AuthLoginResponse>,
): Promise<AuthLoginResult> {
  const trustedDeviceToken = await getLastTrustedDeviceToken();
  const response = await send(trustedDeviceToken ? { trustedDeviceToken } : {});
  if (isMfaRequiredLoginResponse(response)) {
    await clearLastTrustedDeviceToken();
  }
  const result = await resolveAuthLoginResponse(session, response);
  if (result.status === "authenticated" && result.user && response.status === "authenticated") {
    await rememberTrustedDevice(result.user.email, response.trustedDeviceToken);
  }
  return result;
}
