import { createBackoffClock, extractRateLimitBackoffMs } from "@shared/errors/rate-limit";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { getMainWindow } from "../base/main-window";
import { push } from "../base/push";

const backoff = createBackoffClock();

export const isMainRateLimitBackoffActive = backoff.isActive;
export const getMainRateLimitBackoffUntilMs = backoff.untilMs;

function applyMainRateLimitBackoffMs(milliseconds: number): void {
  if (backoff.extendTo(Date.now() + milliseconds)) {
    push(getMainWindow(), "app:rateLimited", { backoffUntilMs: backoff.untilMs() });
  }
}

export function noteMainRateLimitedFromError(failure: unknown): void {
  const milliseconds = extractRateLimitBackoffMs(failure);
  if (milliseconds !== null) {
    applyMainRateLimitBackoffMs(milliseconds);
  }
}

export const createRateLimitedError = (): Error =>
  Object.assign(new Error(getUserErrorMessage("RATE_LIMITED")), {
    code: "RATE_LIMITED",
    details: { retryAfterSeconds: backoff.remainingSeconds() },
  });
