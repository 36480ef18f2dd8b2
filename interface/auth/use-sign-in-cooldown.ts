import { formatRateLimitCountdown } from "@shared/errors/rate-limit";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { useEffect, useState } from "react";
import { t } from "../app/i18n";
import { getRateLimitBackoffUntilMs, isRateLimitBackoffActive } from "../app/rate-limit";
import { secondsUntil } from "../app/time";

const TICK_MS = 1000;

/** The two waits of a sign-in form: the service's rate limit, and the lock after too many wrong passwords. */
export function useAuthRateLimitCooldown() {
  const [cooldownUntilMs, setCooldownUntilMs] = useState(() => {
    const untilMs = getRateLimitBackoffUntilMs();
    return untilMs > Date.now() ? untilMs : 0;
  });
  const [accountLockUntilMs, setAccountLockUntilMs] = useState(0);
  const [, setTick] = useState(0);

  useEffect(() => window.app?.onRateLimited?.(({ backoffUntilMs }) => setCooldownUntilMs(backoffUntilMs)), []);

  useEffect(() => {
    if (Math.max(cooldownUntilMs, accountLockUntilMs) <= Date.now()) {
      return;
    }
    const clearWhenReached = (untilMs: number) => (untilMs <= Date.now() ? 0 : untilMs);
    const ticker = setInterval(() => {
      setCooldownUntilMs(clearWhenReached);
      setAccountLockUntilMs(clearWhenReached);
      setTick((tick) => tick + 1);
    }, TICK_MS);
    return () => clearInterval(ticker);
  }, [cooldownUntilMs, accountLockUntilMs]);

  return {
    rateLimitActive: isRateLimitBackoffActive() || cooldownUntilMs > Date.now(),
    accountLockActive: accountLockUntilMs > Date.now(),
    rateLimitMessage: waitMessage("RATE_LIMITED", cooldownUntilMs),
    accountLockMessage: waitMessage("ACCOUNT_TEMPORARILY_LOCKED", accountLockUntilMs),
    setCooldownUntilMs,
    setAccountLockUntilMs,
  };
}

function waitMessage(code: string, untilMs: number): string {
  const message = t(getUserErrorMessage(code));
  const seconds = secondsUntil(untilMs);
  return seconds > 0 ? `${message} ${t("Try again in")} ${formatRateLimitCountdown(seconds)}.` : message;
}
