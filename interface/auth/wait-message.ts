import { extractRateLimitBackoffMs, formatRateLimitCountdown } from "@shared/errors/rate-limit";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { t } from "../base/i18n";
import { secondsUntil } from "../base/time";

/** Says how long the user still has to wait. */
export function remainingWait(untilMs: number): string {
  const seconds = secondsUntil(untilMs);
  return seconds > 0 ? t("Try again in {{time}}.", { time: formatRateLimitCountdown(seconds) }) : "";
}

/** Null for other errors. */
export function resolveRateLimitMessage(failure: unknown): string | null {
  const waitMs = extractRateLimitBackoffMs(failure);
  return waitMs === null
    ? null
    : `${t(getUserErrorMessage("RATE_LIMITED"))} ${remainingWait(Date.now() + waitMs)}`.trimEnd();
}
