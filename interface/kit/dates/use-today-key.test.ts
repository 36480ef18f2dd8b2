// @vitest-environment jsdom
import { act, cleanup, fireEvent, renderHook } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { useTodayKey } from "./use-today-key";

beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 2, 5, 23, 58, 30) }));
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it("changes at midnight, and leaves no timer behind", () => {
  const { result, unmount } = renderHook(useTodayKey);
  act(() => vi.advanceTimersByTime(89_999));
  expect(result.current).toBe("2026-03-05");
  act(() => vi.advanceTimersByTime(1));
  expect(result.current).toBe("2026-03-06");
  unmount();
  expect(vi.getTimerCount()).toBe(0);
});

it.each([
  ["when the window gets the focus", () => fireEvent.focus(window)],
  ["within a minute", () => act(() => vi.advanceTimersByTime(60_000))],
])("catches up after sleep %s", (_, wake) => {
  vi.setSystemTime(new Date(2026, 2, 5, 12));
  const { result } = renderHook(useTodayKey);
  vi.setSystemTime(new Date(2026, 2, 8, 9));
  wake();
  expect(result.current).toBe("2026-03-08");
});
