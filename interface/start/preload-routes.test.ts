// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { lazyPage } from "../base/lazy-page";
import { preloadAuthenticatedRoutes } from "./preload-routes";

const early = vi.hoisted(() => ({ preload: vi.fn(async () => true) }));
vi.mock("../shell/routes/pages", () => ({ EARLY_PAGES: [early] }));

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Waits until all loading has ended. */
async function settle() {
  await vi.runAllTimersAsync();
  await vi.dynamicImportSettled();
}

it("fetches the signed-in window and then, once, the pages opened most", async () => {
  let arrive = () => {};
  const load = vi.fn(
    () =>
      new Promise<{ default: () => null }>((resolve) => {
        arrive = () => resolve({ default: () => null });
      }),
  );
  const signedInWindow = lazyPage(load);
  void preloadAuthenticatedRoutes(signedInWindow);
  void preloadAuthenticatedRoutes(signedInWindow);
  await settle();
  expect(early.preload).not.toHaveBeenCalled();
  arrive();
  await settle();
  expect(early.preload).toHaveBeenCalledOnce();
  expect(load).toHaveBeenCalledOnce();
});
