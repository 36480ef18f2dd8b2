import { resolvePasswordRulesError, resolveSignupEmailFieldError } from "@shared/account/sign-up-rules";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { ACCOUNT_LOCK_DEFAULT_BACKOFF_MS, extractAccountLockBackoffMs } from "@shared/errors/rate-limit";
import { useRef, useState } from "react";
import { useNavigate } from "react-router";
import { isDesktopBridgeReady } from "../app/bridge";
import type { FieldErrors } from "../app/field-errors";
import { t } from "../app/i18n";
import { getSafeRedirect } from "../app/launch-path";
import { getRateLimitBackoffUntilMs, noteRateLimitedFromError } from "../app/rate-limit";
import { useAuth } from "./auth-context";
import { writeRememberedLoginPrefs } from "./remembered-login";
import { useAuthFormErrorState } from "./use-auth-form-errors";
import type { useAuthRateLimitCooldown } from "./use-sign-in-cooldown";
import { registerWithUsernameRetry } from "./username";

interface AuthScreenInput {
  isSignup: boolean;
  /** The route to open after a sign-in. */
  redirectTo: string | null;
  email: string;
  password: string;
  rememberEmail: boolean;
  cooldown: ReturnType<typeof useAuthRateLimitCooldown>;
}

/** Empty when both fields pass. */
export function buildAuthCredentialFieldErrors(isSignup: boolean, email: string, password: string): FieldErrors {
  const emailError = isSignup ? resolveSignupEmailFieldError(email) : email ? null : "Enter your email address.";
  const passwordError = password ? isSignup && resolvePasswordRulesError(password) : "Enter your password.";
  return {
    ...(emailError && { email: t(emailError) }),
    ...(passwordError && { password: t(passwordError) }),
  };
}

/** Signing in and up from the screen. Its handlers never reject: every failure ends in the error or cool-down state. */
export function useAuthScreenActions({
  isSignup,
  redirectTo,
  password,
  rememberEmail,
  cooldown,
  ...input
}: AuthScreenInput) {
  const auth = useAuth();
  const navigate = useNavigate();
  const errors = useAuthFormErrorState(isSignup);
  const [isSubmitting, setIsSubmitting] = useState(false);
  const inFlight = useRef(false);
  const email = input.email.trim();
  const waiting = cooldown.rateLimitActive || cooldown.accountLockActive;

  /** A lock or a rate limit shows its own countdown and leaves no error text. */
  function consumeAuthMutationError(failure: unknown): boolean {
    noteRateLimitedFromError(failure);
    const { code } = normalizeAuthIpcError(failure);
    if (code === "ACCOUNT_TEMPORARILY_LOCKED") {
      const waitMs = extractAccountLockBackoffMs(failure) ?? ACCOUNT_LOCK_DEFAULT_BACKOFF_MS;
      cooldown.setAccountLockUntilMs(Date.now() + waitMs);
    } else if (code === "RATE_LIMITED") {
      cooldown.setCooldownUntilMs(getRateLimitBackoffUntilMs());
    } else {
      return false;
    }
    errors.clearAuthErrors();
    return true;
  }

  async function finishAuthenticatedLogin() {
    await auth.applyAuthenticatedSession();
    if (!isSignup) {
      writeRememberedLoginPrefs({ rememberEmail, email });
    }
    // In one turn with the session, else the guard would first send the signed-in user to the launch path.
    navigate(getSafeRedirect(redirectTo) ?? "/home");
  }

  async function handleAuth() {
    if (waiting || inFlight.current) {
      return;
    }
    const fieldErrors = buildAuthCredentialFieldErrors(isSignup, email, password);
    if (Object.keys(fieldErrors).length > 0) {
      errors.setFieldErrors(fieldErrors);
      return;
    }
    errors.clearAuthErrors();
    auth.clearSessionExpiredNotice();
    auth.clearAccountSuspendedNotice();
    inFlight.current = true;
    setIsSubmitting(true);
    try {
      const result = await (isSignup
        ? registerWithUsernameRetry(auth.register, email, password)
        : auth.login(email, password));
      if (result.status === "mfa_required") {
        throw new Error("This account is protected by a second factor, which can't be checked here yet.");
      }
      await finishAuthenticatedLogin();
    } catch (failure) {
      if (!consumeAuthMutationError(failure)) {
        errors.setAuthFormError(failure, isSignup ? "Sign up failed" : "Log in failed");
      }
    } finally {
      inFlight.current = false;
      setIsSubmitting(false);
    }
  }

  return {
    error: errors.error,
    fieldErrors: errors.fieldErrors,
    suggestSignupOnLoginError: errors.suggestSignupOnLoginError,
    isSubmitting,
    bridgeReady: isDesktopBridgeReady(),
    authControlsDisabled: waiting || isSubmitting,
    handleAuth,
  };
}
