// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { installBridge, maja, sessionOf } from "../testing/bridge";

const known = sessionOf(maja, false);
const nobody = sessionOf(null);
const never = () => new Promise<never>(() => {});
const rateLimited = { code: "RATE_LIMITED", message: "", details: { retryAfterSeconds: 30 } };

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetModules();
});
afterEach(() => {
  vi.useRealTimers();
});

async function boot(auth: Partial<Bridge["auth"]>) {
  installBridge({ auth });
  const { resolveBootSessionOnce } = await import("./boot-session");
  const setUser = vi.fn();
  const setExpired = vi.fn();
  const result = resolveBootSessionOnce(setUser, setExpired);
  await vi.advanceTimersByTimeAsync(30_000);
  return { ...(await result), setUser, setExpired };
}

describe("the boot session", () => {
  it.each<[string, Partial<Bridge["auth"]>, { user: typeof maja | null; fastPath: boolean }]>([
    ["is there at once", { getSession: async () => sessionOf(maja), refresh: never }, { user: maja, fastPath: true }],
    [
      "is refreshed for a known user",
      { getSession: async () => known, refresh: async () => sessionOf(maja) },
      { user: maja, fastPath: false },
    ],
    [
      "keeps a known user whose refresh fails",
      { getSession: async () => known, refresh: () => Promise.reject({ code: "NETWORK_ERROR", message: "" }) },
      { user: maja, fastPath: false },
    ],
    [
      "keeps a known user whose refresh never answers",
      { getSession: async () => known, refresh: never },
      { user: maja, fastPath: false },
    ],
    [
      "comes back from a stored token alone",
      { getSession: async () => nobody, hasRefreshToken: async () => true, refresh: async () => sessionOf(maja) },
      { user: maja, fastPath: false },
    ],
    [
      "is nobody's when the stored token is refused",
      { getSession: async () => nobody, hasRefreshToken: async () => true, refresh: () => Promise.reject(rateLimited) },
      { user: null, fastPath: false },
    ],
    [
      "is nobody's when nothing answers",
      { getSession: never, hasRefreshToken: never },
      { user: null, fastPath: false },
    ],
  ])("%s", async (_, auth, expected) => {
    const { user, fastPath, setUser } = await boot(auth);
    expect({ user, fastPath }).toEqual(expected);
    expect(setUser).toHaveBeenLastCalledWith(expected.user);
  });

  it("asks for no refresh without a stored token or during a back-off", async () => {
    const refresh = vi.fn(async () => nobody);
    await boot({ getSession: async () => nobody, refresh });
    const { applyRateLimitBackoffUntil } = await import("../base/rate-limit");
    applyRateLimitBackoffUntil(Date.now() + 60_000);
    await boot({ getSession: async () => known, refresh });
    await boot({ getSession: async () => nobody, hasRefreshToken: async () => true, refresh });
    expect(refresh).not.toHaveBeenCalled();
  });

  it("is resolved once per page", async () => {
    const getSession = vi.fn(async () => sessionOf(maja));
    installBridge({ auth: { getSession } });
    const { resolveBootSessionUser } = await import("./boot-session");
    await Promise.all([resolveBootSessionUser(vi.fn(), vi.fn()), resolveBootSessionUser(vi.fn(), vi.fn())]);
    expect(getSession).toHaveBeenCalledOnce();
  });
});
