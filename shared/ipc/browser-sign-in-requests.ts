import type { ImpersonationState } from "../account/impersonation";
import type { OAuthProvider } from "../account/oauth-providers";
import type { passkeyApi } from "../api/auth";
import type { Client } from "../api/operation";
import type { AuthLoginResult, AuthSessionSnapshot } from "./session";

type Passkeys = Client<typeof passkeyApi>;

/** Signing in with more than a form of the interface: another page, another window or the operating system. */
export interface BrowserSignInRequests {
  loginWithOAuth(provider: OAuthProvider): AuthLoginResult;
  /** The operating system's own dialog. Elsewhere than on macOS, Apple is a provider like the others. */
  loginWithApple(): AuthLoginResult;
  cancelOAuthLogin(): { cancelled: true };

  loginWithPasskey(): AuthLoginResult;
  verifyMfaWithWebAuthn(
    challengeId: string,
    webauthnOptions?: Record<string, unknown> | null,
    options?: { trustDevice?: boolean; accountEmail?: string },
  ): AuthLoginResult;
  registerPasskey(name: string): ReturnType<Passkeys["registerWebAuthnPasskey"]>;
  deletePasskey: Passkeys["deletePasskey"];
  probeWebAuthnAvailability(): boolean;

  getImpersonationState(): ImpersonationState | null;
  /** Brings the staff member's own session back. Both do. */
  exitImpersonation(): AuthSessionSnapshot;
  endImpersonation(): AuthSessionSnapshot;
}
