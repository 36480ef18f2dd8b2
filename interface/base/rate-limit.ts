import { createBackoffClock, extractRateLimitBackoffMs } from "@shared/errors/rate-limit";
import { extractCode } from "@shared/errors/read-error";

export const RATE_LIMIT_BACKOFF_CHANGED_EVENT = "tarnivex:rate-limit-backoff";

const backoff = createBackoffClock();

export const isRateLimitBackoffActive = backoff.isActive;
export const getRateLimitBackoffUntilMs = backoff.untilMs;

export const isRateLimitError = (failure: unknown): boolean => extractCode(failure) === "RATE_LIMITED";

export function applyRateLimitBackoffUntil(untilMs: number): void {
  if (backoff.extendTo(untilMs)) {
    window.dispatchEvent(new CustomEvent(RATE_LIMIT_BACKOFF_CHANGED_EVENT, { detail: { backoffUntilMs: untilMs } }));
  }
}

export function noteRateLimitedFromError(failure: unknown): void {
  const waitMs = extractRateLimitBackoffMs(failure);
  if (waitMs !== null) {
    applyRateLimitBackoffUntil(Date.now() + waitMs);
  }
}

/** Calls back when requests are allowed again. If the wait is extended, that is only at its end. */
export function onRateLimitOver(listener: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    clearTimeout(timer);
    if (backoff.isActive()) {
      timer = setTimeout(() => (backoff.isActive() ? wait() : listener()), backoff.untilMs() - Date.now());
    }
  };
  wait();
  window.addEventListener(RATE_LIMIT_BACKOFF_CHANGED_EVENT, wait);
  return () => {
    clearTimeout(timer);
    window.removeEventListener(RATE_LIMIT_BACKOFF_CHANGED_EVENT, wait);
  };
}
