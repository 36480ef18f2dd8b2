// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { dismissBootSplash, resolveBootSessionStatusMessage, startBootSplashSessionProgress } from "./boot-splash";

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="boot-splash" aria-busy="true"><p class="boot-status"></p></div>';
});
afterEach(() => {
  vi.useRealTimers();
});

const splash = () => document.getElementById("boot-splash");

it.each([
  [1999, "Opening Tarnivex…"],
  [4499, "Signing you in…"],
  [4500, "Restoring your workspace…"],
  [60_000, "Still connecting — hang on…"],
])("tells after %i ms: %s", (elapsed, message) => expect(resolveBootSessionStatusMessage(elapsed)).toBe(message));

it("shows that the start is slow after three seconds, until the session is there", () => {
  const stop = startBootSplashSessionProgress();
  vi.advanceTimersByTime(2999);
  expect(splash()?.dataset.slow).toBeUndefined();
  vi.advanceTimersByTime(401);
  expect(splash()?.dataset.slow).toBe("true");
  stop();
  expect(splash()?.dataset.slow).toBeUndefined();
  expect(vi.getTimerCount()).toBe(0);
});

it("fades out once, however often it is dismissed", async () => {
  const first = dismissBootSplash();
  expect(dismissBootSplash()).toBe(first);
  await vi.advanceTimersByTimeAsync(400);
  expect(splash()?.dataset.exiting).toBe("true");
  await vi.advanceTimersByTimeAsync(200);
  await first;
  expect(splash()).toBeNull();
});

it("is left to the page's own script when that already takes it away", async () => {
  splash()?.setAttribute("data-exiting", "true");
  await dismissBootSplash();
  expect(splash()).not.toBeNull();
});
