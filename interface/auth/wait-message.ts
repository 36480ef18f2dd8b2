import { extractRateLimitBackoffMs, formatRateLimitCountdown } from "@shared/errors/rate-limit";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { t } from "../base/i18n";
import { secondsUntil } from "../base/time";

/** Says why and how long the user has to wait. */
export function waitMessage(code: "ACCOUNT_TEMPORARILY_LOCKED" | "RATE_LIMITED", untilMs: number): string {
  const message = t(getUserErrorMessage(code));
  const seconds = secondsUntil(untilMs);
  return seconds > 0
    ? `${message} ${t("Try again in {{time}}.", { time: formatRateLimitCountdown(seconds) })}`
    : message;
}

/** Null for other errors. */
export function resolveRateLimitMessage(failure: unknown): string | null {
  const waitMs = extractRateLimitBackoffMs(failure);
  return waitMs === null ? null : waitMessage("RATE_LIMITED", Date.now() + waitMs);
}
