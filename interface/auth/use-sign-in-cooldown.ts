import { useEffect, useState } from "react";
import { getRateLimitBackoffUntilMs, isRateLimitBackoffActive } from "../app/rate-limit";
import { waitMessage } from "./wait-message";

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

  const rateLimitActive = isRateLimitBackoffActive() || cooldownUntilMs > Date.now();
  const accountLockActive = accountLockUntilMs > Date.now();
  return {
    rateLimitActive,
    accountLockActive,
    /** What the user waits for; the lock's message first. */
    limitMessage: accountLockActive
      ? waitMessage("ACCOUNT_TEMPORARILY_LOCKED", accountLockUntilMs)
      : rateLimitActive
        ? waitMessage("RATE_LIMITED", cooldownUntilMs)
        : null,
    setCooldownUntilMs,
    setAccountLockUntilMs,
  };
}
