/*
 * Checks how a wait is read from an error, written as text and kept in a clock. The first tests
 * call the functions with plain objects shaped like service errors. The last two use the clock,
 * one with real time and one with a faked date.
 */
import { expect, it, vi } from "vitest";
import {
  createBackoffClock,
  extractAccountLockBackoffMs,
  extractRateLimitBackoffMs,
  formatRateLimitCountdown,
  RATE_LIMIT_CLIENT_CAP_MS,
  resolveRateLimitErrorMessage,
} from "./rate-limit";

/**
 * Without an argument the field is undefined, which stands for an answer that gives no wait.
 */
const limited = (retryAfterSeconds?: unknown) => ({ code: "RATE_LIMITED", details: { retryAfterSeconds } });

// Text such as "30" is not converted and gives the default of 60 seconds, as does a negative
// number. A tiny wait is rounded up to 1 ms, and an hour is cut to two minutes.
it.each([
  [undefined, 60_000],
  [12.2, 12_200],
  [0.0004, 1],
  [3600, 120_000],
  ["30", 60_000],
  [-1, 60_000],
])("waits as long as the service's Retry-After header %s says", (seconds, milliseconds) => {
  expect(extractRateLimitBackoffMs(limited(seconds))).toBe(milliseconds);
});

// 900 seconds stay 900,000 ms, far above the cap for rate limits.
it("tells an account lock from a rate limit, and doesn't shorten its wait", () => {
  const locked = { code: "ACCOUNT_TEMPORARILY_LOCKED", details: { retryAfterSeconds: 900 } };
  expect(extractAccountLockBackoffMs(locked)).toBe(900_000);
  expect(extractRateLimitBackoffMs(locked)).toBeNull();
  expect(extractAccountLockBackoffMs(limited(5))).toBeNull();
});

// 7141 seconds are 119.02 minutes, rounded up to 120, so the result is "2h" and not "1h 60m".
it.each([
  [0, "0s"],
  [45.2, "46s"],
  [119, "119s"],
  [120, "2m"],
  [121, "3m"],
  [3599, "60m"],
  [3601, "1h 1m"],
  [5400, "1h 30m"],
  [7141, "2h"],
  [7199, "2h"],
])("shows a wait of %s seconds as %s", (seconds, text) => {
  expect(formatRateLimitCountdown(seconds)).toBe(text);
});

// 119.5 seconds round up to 120, which is where the text changes to minutes.
it("adds the remaining wait to the message for a rate limit", () => {
  expect(resolveRateLimitErrorMessage(limited(119.5))).toBe(
    "Too many attempts. Please wait a minute and try again. Try again in 2m.",
  );
});

it("never ends a wait earlier because of a second, shorter limit", () => {
  const clock = createBackoffClock();
  const soon = Date.now() + 5000;
  expect([clock.extendTo(soon), clock.extendTo(soon - 1000), clock.untilMs()]).toEqual([true, false, soon]);
});

// After the clock goes back an hour, the stored end is 62 minutes ahead, beyond the two-minute
// cap, so it no longer counts and a shorter wait can replace it.
it("holds nothing back for longer when the device's clock is set back", () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  const clock = createBackoffClock();
  clock.extendTo(Date.now() + RATE_LIMIT_CLIENT_CAP_MS);
  const before = clock.isActive();
  vi.setSystemTime(Date.now() - 3_600_000);
  expect([before, clock.isActive()]).toEqual([true, false]);
  expect([clock.extendTo(Date.now() + 5000), clock.isActive()]).toEqual([true, true]);
  vi.useRealTimers();
});
