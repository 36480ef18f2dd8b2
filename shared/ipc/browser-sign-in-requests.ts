import type { ImpersonationState } from "../account/impersonation";
import type { OAuthProvider } from "../account/oauth-providers";
import type { passkeyApi } from "../api/auth";
import type { Client } from "../api/operation";
import type { AuthLoginResult, AuthSessionSnapshot } from "./session";

type Passkeys = Client<typeof passkeyApi>;

/** Ways to sign in that need a browser page, another window or the operating system. */
export interface BrowserSignInRequests {
  loginWithOAuth(provider: OAuthProvider): AuthLoginResult;
  /** Shows the operating system's dialog, which only a build for Apple's store has. */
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
  /** Restores the staff member's own session. `endImpersonation` does the same. */
  exitImpersonation(): AuthSessionSnapshot;
  endImpersonation(): AuthSessionSnapshot;
}
