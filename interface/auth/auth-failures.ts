import { type AccountSuspension, parseAccountSuspensionDetails } from "@shared/account/sign-in";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { ACCOUNT_LOCK_DEFAULT_BACKOFF_MS, extractAccountLockBackoffMs } from "@shared/errors/rate-limit";
import { getRateLimitBackoffUntilMs, noteRateLimitedFromError } from "../base/rate-limit";

export const isAccountSuspendedAuthError = (failure: unknown): boolean =>
  normalizeAuthIpcError(failure).code === "ACCOUNT_SUSPENDED";

export const readSuspendedDetailsFromAuthError = (failure: unknown): AccountSuspension | null =>
  parseAccountSuspensionDetails(normalizeAuthIpcError(failure).details);

type ReportSuspension = (details: AccountSuspension | null) => void;

/** Returns whether the error was a suspension. */
export function handleSuspendedAuthError(failure: unknown, report: ReportSuspension): boolean {
  const isSuspended = isAccountSuspendedAuthError(failure);
  if (isSuspended) {
    report(readSuspendedDetailsFromAuthError(failure));
  }
  return isSuspended;
}

interface AuthFailureHandlers {
  clearAuthErrors: () => void;
  setCooldownUntilMs: (untilMs: number) => void;
  setAccountLockUntilMs: (untilMs: number) => void;
  reportAccountSuspended: ReportSuspension;
}

/** Handles errors that aren't shown in the form. Returns whether the error was one of them. */
export function consumeAuthMutationError(failure: unknown, handlers: AuthFailureHandlers): boolean {
  noteRateLimitedFromError(failure);
  const { code } = normalizeAuthIpcError(failure);
  if (code === "ACCOUNT_TEMPORARILY_LOCKED") {
    const waitMs = extractAccountLockBackoffMs(failure) ?? ACCOUNT_LOCK_DEFAULT_BACKOFF_MS;
    handlers.setAccountLockUntilMs(Date.now() + waitMs);
  } else if (code === "RATE_LIMITED") {
    handlers.setCooldownUntilMs(getRateLimitBackoffUntilMs());
  } else if (!handleSuspendedAuthError(failure, handlers.reportAccountSuspended)) {
    return false;
  }
  handlers.clearAuthErrors();
  return true;
}
