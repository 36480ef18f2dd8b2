import { createBackoffClock, extractRateLimitBackoffMs } from "@shared/errors/rate-limit";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import type { BrowserWindow } from "electron";
import { push } from "../host/push";

const backoff = createBackoffClock();
let windowProvider: () => BrowserWindow | null = () => null;

export function setRateLimitWindowProvider(provider: () => BrowserWindow | null): void {
  windowProvider = provider;
}

export const isMainRateLimitBackoffActive = backoff.isActive;
export const getMainRateLimitBackoffUntilMs = backoff.untilMs;

export function applyMainRateLimitBackoffMs(milliseconds: number): void {
  if (backoff.extendTo(Date.now() + milliseconds)) {
    push(windowProvider(), "app:rateLimited", { backoffUntilMs: backoff.untilMs() });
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
