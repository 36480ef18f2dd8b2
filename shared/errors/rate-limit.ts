/*
 * Turns rate limit and account lock errors into waiting times, and writes such a wait as text. An
 * error is first matched by its code; its retryAfterSeconds then gives the wait, or a default
 * does. A rate limit wait is capped, an account lock wait is not. The back-off clock is separate:
 * the caller adds the wait to the current time and passes the result to extendTo.
 */
import { extractCode, extractDetails } from "./read-error";
import { getUserErrorMessage } from "./user-messages";

export const RATE_LIMIT_DEFAULT_BACKOFF_MS = 60_000;
export const RATE_LIMIT_MAX_BACKOFF_MS = 86_400_000;
export const RATE_LIMIT_CLIENT_CAP_MS = 120_000;
export const ACCOUNT_LOCK_DEFAULT_BACKOFF_MS = 15 * 60_000;

function retryAfterMs(error: unknown): number | null {
  const seconds = extractDetails(error)?.retryAfterSeconds;
  // Rounded up, so that a request is not sent a fraction of a millisecond too early. Zero,
  // negative and non-numeric values give null, and the callers then use their defaults.
  return typeof seconds === "number" && Number.isFinite(seconds) && seconds > 0 ? Math.ceil(seconds * 1000) : null;
}

export function extractRateLimitBackoffMs(error: unknown): number | null {
  if (extractCode(error) !== "RATE_LIMITED") {
    return null;
  }
  const given = retryAfterMs(error) ?? RATE_LIMIT_DEFAULT_BACKOFF_MS;
  return Math.min(given, RATE_LIMIT_MAX_BACKOFF_MS, RATE_LIMIT_CLIENT_CAP_MS);
}

export function extractAccountLockBackoffMs(error: unknown): number | null {
  return extractCode(error) === "ACCOUNT_TEMPORARILY_LOCKED"
    ? (retryAfterMs(error) ?? ACCOUNT_LOCK_DEFAULT_BACKOFF_MS)
    : null;
}

export function formatRateLimitCountdown(totalSeconds: number): string {
  const seconds = Math.max(0, Math.ceil(totalSeconds));
  if (seconds < 120) {
    return `${seconds}s`;
  }
  // Rounded up again, so the text doesn't promise a shorter wait: 121 seconds become "3m".
  const minutes = Math.ceil(seconds / 60);
  if (seconds < 3600) {
    return `${minutes}m`;
  }
  const rest = minutes % 60;
  return rest === 0 ? `${minutes / 60}h` : `${Math.floor(minutes / 60)}h ${rest}m`;
}

export function resolveRateLimitErrorMessage(error: unknown): string | null {
  const waitMs = extractRateLimitBackoffMs(error);
  return waitMs === null
    ? null
    : `${getUserErrorMessage("RATE_LIMITED")} Try again in ${formatRateLimitCountdown(waitMs / 1000)}.`;
}

/** The time until which requests are held back. It can only be extended. Each process has its own. */
interface BackoffClock {
  untilMs(): number;
  isActive(): boolean;
  /** In whole seconds, at least 1. */
  remainingSeconds(): number;
  /** Returns whether the time was extended. */
  extendTo(untilMs: number): boolean;
}

/** An end beyond the longest back-off has passed: the clock was set back since. */
export const isBackoffAhead = (untilMs: number): boolean =>
  untilMs > Date.now() && untilMs <= Date.now() + RATE_LIMIT_CLIENT_CAP_MS;

export function createBackoffClock(): BackoffClock {
  // Zero lies in the past, so a new clock is not active.
  let end = 0;
  return {
    untilMs: () => end,
    isActive: () => isBackoffAhead(end),
    // Stays at 1 even after the end has passed, so this can't tell whether the clock is active.
    remainingSeconds: () => Math.max(1, Math.ceil((end - Date.now()) / 1000)),
    extendTo(untilMs) {
      // An end that is past or too far ahead counts as 0, so that a new time can replace it.
      // Written as a negated comparison, this also turns down NaN.
      if (!(untilMs > (isBackoffAhead(end) ? end : 0))) {
        return false;
      }
      // A time further ahead than RATE_LIMIT_CLIENT_CAP_MS is stored too, but isActive stays false
      // until it comes within that range.
      end = untilMs;
      return true;
    },
  };
}
