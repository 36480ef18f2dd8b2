// @vitest-environment jsdom
import { act, render } from "@testing-library/react";
import { expect, it, onTestFinished, vi } from "vitest";
import { applyRateLimitBackoffUntil } from "../../base/rate-limit";
import { formatRemainingTime, RateLimitBanner } from "./window-banners";

it("counts down the wait after a rate limit, and disappears with it", () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { container } = render(<RateLimitBanner />);
  const textAfter = (seconds: number) => {
    act(() => vi.advanceTimersByTime(seconds * 1000));
    return container.textContent;
  };
  expect(textAfter(500)).toBe("");
  act(() => applyRateLimitBackoffUntil(Date.now() + 3_660_000));
  expect(textAfter(0)).toBe("Sync paused Too many attempts. Try again in 1h 1m.");
  expect(textAfter(3570)).toContain("in 90s.");
  expect(textAfter(90)).toBe("");
  expect(vi.getTimerCount()).toBe(0);
});

it.each([
  ["1970-01-01T00:04:06Z", "4m 5s"],
  ["1970-01-01T00:00:01.2Z", "0m 1s"],
  ["1970-01-01T00:00:00Z", "0m 0s"],
  ["soon", "0m 0s"],
])("tells the time until %s", (expiresAt, text) => expect(formatRemainingTime(expiresAt, 1000)).toBe(text));
