import { APPLE_SIGN_IN_CANCELLED_MESSAGE } from "@shared/account/apple-sign-in";
import type { OAuthProvider } from "@shared/account/oauth-providers";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { msg } from "@shared/i18n/msg";
import type { AuthLoginResult } from "@shared/ipc/session";
import { useRef, useState } from "react";
import { isDesktopBridgeReady } from "../app/bridge";
import { resolveErrorMessage } from "../base/error-messages";
import { useAuth } from "./auth-context";
import { consumeAuthMutationError } from "./auth-failures";
import { useAuthMfaChallenge } from "./second-factor/use-auth-mfa-challenge";
import type { useAuthFormErrorState } from "./use-auth-form-errors";
import type { useAuthRateLimitCooldown } from "./use-sign-in-cooldown";

/** The kind of the running sign-in. */
type SignInWay = "form" | "passkey" | OAuthProvider;

interface SignInForm {
  /** The account whose password the form asks for. */
  accountEmail: string;
  cooldown: ReturnType<typeof useAuthRateLimitCooldown>;
  errors: ReturnType<typeof useAuthFormErrorState>;
  /** Called after every successful sign-in, to show the new session. */
  finishAuthenticatedLogin: () => Promise<void>;
}

/** Apple allows the system's dialog only to programs from its store. Elsewhere Apple is a provider in the browser. */
export const isNativeAppleSignInPlatform = (): boolean => window.app?.isFromMacStore === true;

export function isOAuthSignInCancelled(failure: unknown): boolean {
  const { message } = normalizeAuthIpcError(failure);
  return message.includes("OAuth sign-in was cancelled") || message === APPLE_SIGN_IN_CANCELLED_MESSAGE;
}

/** All ways to sign in that a form offers. Only one can run at a time. Errors appear in the form. */
export function useSignInWays({ accountEmail, cooldown, errors, finishAuthenticatedLogin }: SignInForm) {
  const auth = useAuth();
  const [way, setWay] = useState<SignInWay | null>(null);
  // State would be too late for a quick second click.
  const isRunning = useRef(false);
  const bridgeReady = isDesktopBridgeReady();
  const isWaiting = cooldown.rateLimitActive || cooldown.accountLockActive;

  async function attempt(next: SignInWay, steps: () => Promise<void>, showFailure: (failure: unknown) => void) {
    if (isRunning.current) {
      return;
    }
    isRunning.current = true;
    setWay(next);
    errors.clearAuthErrors();
    try {
      await steps();
    } catch (failure) {
      showFailure(failure);
    } finally {
      isRunning.current = false;
      setWay(null);
    }
  }

  const mfa = useAuthMfaChallenge({
    attempt: (steps, showFailure) => attempt("form", steps, showFailure),
    setError: errors.setError,
    setCooldownUntilMs: cooldown.setCooldownUntilMs,
    finishAuthenticatedLogin,
  });

  async function signIn(
    next: SignInWay,
    request: () => Promise<AuthLoginResult>,
    showFailure: (failure: unknown) => void,
  ) {
    if (!bridgeReady || isWaiting) {
      return;
    }
    const steps = async () => {
      auth.clearSessionExpiredNotice();
      const result = await request();
      if (result.status === "mfa_required") {
        mfa.openChallenge(result.challenge, next === "form" ? accountEmail : undefined);
      } else {
        await finishAuthenticatedLogin();
      }
    };
    await attempt(next, steps, (failure) => {
      const isShownOtherwise = consumeAuthMutationError(failure, {
        ...cooldown,
        clearAuthErrors: errors.clearAuthErrors,
        reportAccountSuspended: auth.reportAccountSuspended,
      });
      if (!isShownOtherwise) {
        showFailure(failure);
      }
    });
  }

  const signInWithProvider = (provider: OAuthProvider, request: () => Promise<AuthLoginResult>, fallback: string) =>
    signIn(provider, request, (failure) => {
      if (!isOAuthSignInCancelled(failure)) {
        errors.setResolvedAuthError(failure, fallback);
      }
    });

  const oauthProviderLoading = way === "form" || way === "passkey" ? null : way;
  return {
    mfa,
    isSubmitting: way === "form",
    oauthProviderLoading,
    passkeyBusy: way === "passkey",
    bridgeReady,
    isRunning: way !== null,
    /** True while no sign-in can start. */
    blocked: !bridgeReady || isWaiting || way !== null,

    signInWithPassword: (request: () => Promise<AuthLoginResult>, fallback: string) =>
      signIn("form", request, (failure) => errors.setAuthFormError(failure, fallback)),

    handleOAuthClick: (provider: OAuthProvider) =>
      provider === "apple" && isNativeAppleSignInPlatform()
        ? signInWithProvider(provider, auth.loginWithApple, msg("Apple sign-in failed"))
        : signInWithProvider(provider, () => auth.loginWithOAuth(provider), msg("Sign-in failed")),

    handlePasskeyClick: () =>
      signIn("passkey", auth.loginWithPasskey, (failure) =>
        errors.setResolvedAuthError(failure, msg("Passkey sign-in failed")),
      ),

    /** The running sign-in then ends without an error. */
    handleOAuthCancel() {
      if (oauthProviderLoading && bridgeReady) {
        // Refused while offline. The sign-in then continues to wait.
        window.auth.cancelOAuthLogin().catch((failure) => errors.setError(resolveErrorMessage(failure)));
      }
    },
  };
}

export type SignInWays = ReturnType<typeof useSignInWays>;
