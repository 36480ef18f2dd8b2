// @vitest-environment jsdom
import { act, cleanup, renderHook } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { startBootSplashSessionProgress } from "../../app/boot-splash";
import { useAppShellLoadingFallback } from "./app-shell-skeleton";

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="boot-splash"></div>';
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it("shows the window's skeleton only in a slow start, and not before the splash is gone", () => {
  const stop = startBootSplashSessionProgress();
  const { result, rerender } = renderHook(useAppShellLoadingFallback, { initialProps: true });
  const after = (ms: number) => {
    act(() => vi.advanceTimersByTime(ms));
    rerender(true);
    return result.current;
  };
  expect(after(3000)).toBe("none");
  document.body.innerHTML = "";
  expect(after(0)).toBe("skeleton");
  rerender(false);
  expect(result.current).toBe("none");
  expect(after(0)).toBe("skeleton");
  stop();
});
