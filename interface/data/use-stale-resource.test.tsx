// @vitest-environment jsdom
import { DEVICE_OFFLINE_USER_MESSAGE } from "@shared/errors/connectivity";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { act, cleanup, renderHook } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { runAuthAccountSessionChange } from "../auth/account-change";
import { createAccountCache } from "./client-caches";
import { dispatchTasksDataChanged, onTasksDataChanged, type TasksChanged } from "./data-events";
import { setSessionExpiryPaused } from "./fetch-pause";
import { notifySessionReauthenticated, notifySessionRecovered } from "./session-buses";
import type { StaleCache } from "./stale-cache";
import { type StaleResourceConfig, useStaleResource } from "./use-stale-resource";
import { type SyncInvalidationOptions, useSyncInvalidation } from "./use-sync-invalidation";

/** A service whose answers the test releases one by one. */
function createService() {
  // A queue: `answer` and `fail` settle the oldest open request. With several requests open, the
  // order of these calls decides which one gets which value.
  const waiting: { resolve: (value: string) => void; reject: (failure: unknown) => void }[] = [];
  return {
    fetcher: vi.fn(() => new Promise<string>((resolve, reject) => waiting.push({ resolve, reject }))),
    answer: (value: string) => act(async () => waiting.shift()?.resolve(value)),
    fail: (failure: unknown = { code: "TASK_NOT_FOUND", message: "" }) =>
      act(async () => waiting.shift()?.reject(failure)),
  };
}

let cache: StaleCache<string>;
let service: ReturnType<typeof createService>;

beforeEach(() => {
  vi.useFakeTimers();
  cache = createAccountCache();
  service = createService();
});
afterEach(() => {
  // Unmounting ends the hooks' subscriptions to the shared event buses, so that a later test's
  // events don't reach them. The pause is shared state as well and has to be lifted for the next
  // test.
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  setSessionExpiryPaused(false);
});

type Config = Partial<StaleResourceConfig<string>>;

/**
 * `config` holds for as long as the component is mounted, while `changed` comes from `rerender`
 * and wins over it. Without `hearing` the component subscribes to no task events. An empty object
 * does subscribe, with the default mode "stale".
 */
const show = (config: Config = {}, hearing?: SyncInvalidationOptions<TasksChanged>) =>
  renderHook((changed: Config) => {
    const defaults = { cache, key: "a", fetcher: service.fetcher, initial: "nothing" };
    const resource = useStaleResource({ ...defaults, ...config, ...changed });
    useSyncInvalidation(resource.refresh, hearing && onTasksDataChanged, hearing);
    return resource;
  });

/**
 * Passes time and also lets waiting promise callbacks run, which is why `later(0)` is useful too.
 */
const later = (ms: number) => act(async () => vi.advanceTimersByTime(ms));

describe("a load", () => {
  it("sends no request for fresh data", async () => {
    cache.set("a", "cached");
    const { result } = show();
    await later(0);
    expect(result.current).toMatchObject({ data: "cached", hasLoaded: true, isLoading: false, isRefreshing: false });
    expect(service.fetcher).not.toHaveBeenCalled();
  });

  // The first column completes the test's name. One row lets 31 seconds pass after caching, the
  // other asks on mount although no time has passed.
  it.each([
    ["is no longer fresh", 31_000, {}],
    ["is fresh, where that is not enough", 0, { forceOnMount: true }],
  ])("shows what %s and renews it behind", async (_, ageMs, config) => {
    cache.set("a", "cached");
    await later(ageMs);
    const { result } = show(config);
    expect(result.current).toMatchObject({ data: "cached", isRefreshing: true, isLoading: false });
    await service.answer("new");
    expect(result.current).toMatchObject({ data: "new", isRefreshing: false });
    expect(cache.get("a")?.value).toBe("new");
  });

  // Both hooks use the same cache and key, so the second one joins the request of the first and
  // gets its answer.
  it("is sent once for all components that need the same data", async () => {
    const [one, other] = [show(), show()];
    expect(one.result.current).toMatchObject({ data: "nothing", isLoading: true, hasLoaded: false });
    await service.answer("new");
    expect([one.result.current.data, other.result.current.data]).toEqual(["new", "new"]);
    expect(service.fetcher).toHaveBeenCalledOnce();
  });

  it("that fails leaves what was shown", async () => {
    const { result } = show({ resolveError: () => "Couldn't load" });
    await service.fail();
    expect(result.current).toMatchObject({ data: "nothing", error: "Couldn't load", isUnavailable: true });
    act(() => void result.current.refresh());
    await service.answer("new");
    expect(result.current).toMatchObject({ data: "new", error: null, isUnavailable: false });
    // Needs `force`, since the value has just been loaded and a plain refresh would send nothing.
    // The failure then adds an error, but "new" is still usable in the cache, so the resource
    // doesn't count as unavailable.
    act(() => void result.current.refresh({ force: true }));
    await service.fail();
    expect(result.current).toMatchObject({ data: "new", error: "Couldn't load", isUnavailable: false });
  });

  it("sends no request while the device is offline", async () => {
    vi.stubGlobal("navigator", { onLine: false });
    const { result } = show();
    await later(0);
    // Being offline counts as a failed load. It sets `hasLoaded`, which ends `isLoading` although
    // there is no value.
    expect(result.current).toMatchObject({ error: DEVICE_OFFLINE_USER_MESSAGE, hasLoaded: true, isLoading: false });
    expect(service.fetcher).not.toHaveBeenCalled();
  });
});

describe("a forced refresh", () => {
  it("sends one further request if an earlier one is still running, however many components asked", async () => {
    const [one, other] = [show(), show()];
    await later(0);
    // The request from mounting was sent before this call, so its answer can't satisfy the forced
    // refresh. A second request has to follow, and the two refreshes below share it.
    act(() => void one.result.current.refresh({ force: true }));
    await later(0);
    act(() => void other.result.current.refresh({ force: true }));
    act(() => void one.result.current.refresh());
    await service.answer("before the change");
    expect(one.result.current.data).toBe("before the change");
    await service.answer("after it");
    expect([one.result.current.data, other.result.current.data]).toEqual(["after it", "after it"]);
    expect(service.fetcher).toHaveBeenCalledTimes(2);
  });

  it("sends one request for a change that concerns several components", async () => {
    cache.set("a", "cached");
    // Each of the two components forces a refresh for the same event, yet they must end up with
    // one request.
    const hearing = [1, 2].map(() => show({}, {}));
    act(() => dispatchTasksDataChanged({ force: true }));
    await service.answer("new");
    expect(hearing.map(({ result }) => result.current.data)).toEqual(["new", "new"]);
    expect(service.fetcher).toHaveBeenCalledOnce();
  });

  it("that failed is repeated after a new sign-in, even if the cached data is fresh", async () => {
    cache.set("a", "cached");
    const { result } = show();
    act(() => void result.current.refresh({ force: true }));
    await service.fail();
    // `setData` keeps the entry's outdated mark and the error. Because of the error, the recovery
    // calls `refresh`, and because of the mark, that refresh asks the service even without
    // `force`.
    act(() => result.current.setData("own"));
    act(notifySessionRecovered);
    await service.answer("new");
    expect(result.current.data).toBe("new");
  });
});

it("keeps what has been on screen for hours when the next load fails", async () => {
  const { result } = show();
  await service.answer("from the morning");
  // One hour. If a value has expired but is still on screen, `load` puts it back into the cache as
  // outdated before asking. That way the failure below finds an older value and `isUnavailable`
  // stays false.
  await later(3_600_000);
  act(() => void result.current.refresh());
  await service.fail();
  expect(result.current).toMatchObject({ data: "from the morning", error: expect.any(String), isUnavailable: false });
});

it("never shows one key's data under another", async () => {
  const { result, rerender } = show();
  cache.set("b", "of b");
  rerender({ key: "b" });
  expect(result.current.data).toBe("of b");
  // The request for "a" is still the oldest open one. Its answer goes into the cache under "a",
  // but the component has moved on to "b" and ignores it.
  await service.answer("of a");
  expect(result.current.data).toBe("of b");
  expect(cache.get("a")?.value).toBe("of a");
});

it("shows no data while disabled, not even a late answer", async () => {
  const { result, rerender } = show();
  // Disabling runs `load` again, which shows the initial value and raises the request count. The
  // open request is then no longer the latest, so its answer isn't shown.
  rerender({ enabled: false });
  await service.answer("new");
  expect(result.current).toMatchObject({ data: "nothing", isLoading: false });
});

it("puts changed data into the cache at once", () => {
  cache.set("a", "1");
  const { result } = show();
  act(() => {
    // No render happens between the two calls, so the second must start from the cache: "1"
    // becomes "12", then "123". Starting from the rendered value would give "13".
    result.current.setData((before) => `${before}2`);
    result.current.setData((before) => `${before}3`);
    expect(cache.get("a")?.value).toBe("123");
  });
  expect(result.current.data).toBe("123");
});

describe("a change elsewhere", () => {
  // The columns are the test's name, the component's options, the event's detail and the number of
  // requests expected. In the last row the detail has no `teamId`, so `shouldHandle` refuses it
  // before `force` is looked at.
  it.each<[string, SyncInvalidationOptions<TasksChanged>, TasksChanged | undefined, number]>([
    ["leaves alone what is fresh", {}, {}, 0],
    ["renews what is fresh when it says so", {}, { force: true }, 1],
    ["renews what is fresh where the screen wants that", { mode: "force" }, undefined, 1],
    ["of something else is ignored", { shouldHandle: (detail) => detail?.teamId === "t1" }, { force: true }, 0],
  ])("%s", async (_, hearing, detail, requests) => {
    cache.set("a", "cached");
    show({}, hearing);
    act(() => dispatchTasksDataChanged(detail));
    expect(service.fetcher).toHaveBeenCalledTimes(requests);
  });

  it("during an expired session isn't followed by a reload afterwards", async () => {
    cache.set("a", "cached");
    show({}, {});
    setSessionExpiryPaused(true);
    // While fetching is paused, the event is only noted. Catching up takes a recovery or
    // missed-events signal, and lifting the pause below sends neither.
    act(() => dispatchTasksDataChanged({ force: true }));
    setSessionExpiryPaused(false);
    await later(1000);
    expect(service.fetcher).not.toHaveBeenCalled();
  });

  it("during a reload doesn't hide the result of that reload", async () => {
    cache.set("a", "old");
    const { result } = show({}, {});
    act(() => dispatchTasksDataChanged({ force: true }));
    // This starts a second `load`, after which the first may no longer change what is shown. The
    // second therefore has to wait for the running request and show its answer itself.
    act(() => dispatchTasksDataChanged({}));
    await service.answer("new");
    expect(result.current).toMatchObject({ data: "new", isRefreshing: false });
    expect(service.fetcher).toHaveBeenCalledOnce();
  });
});

describe("another account", () => {
  it("sees no data of the previous account, not even a late answer", async () => {
    // `forceOnMount` below leaves a request open for the previous account, although its value is
    // fresh. The account change then sends another, so the first answer belongs to the old account
    // and the second to the new one.
    cache.set("a", "Maja's");
    const { result } = show({ forceOnMount: true });
    act(() => runAuthAccountSessionChange(() => {}));
    expect(result.current).toMatchObject({ data: "nothing", isLoading: true, hasLoaded: false });
    await service.answer("Maja's, late");
    expect(result.current.data).toBe("nothing");
    expect(cache.get("a")).toBeUndefined();
    await service.answer("Jonas's");
    expect(result.current).toMatchObject({ data: "Jonas's", isLoading: false });
  });
});

describe("the way back", () => {
  it("loads only the data again that failed to load", async () => {
    show();
    await service.fail();
    cache.set("b", "fine");
    show({ key: "b" });
    // Recovery refreshes only components that show an error. That makes two requests: the failed
    // one for "a" and its repetition. A third would mean that "b" was loaded as well.
    act(notifySessionRecovered);
    expect(service.fetcher).toHaveBeenCalledTimes(2);
  });

  it("renews everything once the user signed in again", async () => {
    cache.set("a", "cached");
    const { result } = show();
    // Unlike a recovery, this forces a refresh in every enabled component, whether or not it shows
    // an error.
    act(notifySessionReauthenticated);
    await service.answer("new");
    expect(result.current.data).toBe("new");
  });
});

it("shows the rate limit's message instead of sending a request during it", async () => {
  const { result } = show();
  await service.fail({ code: "RATE_LIMITED", message: "", details: { retryAfterSeconds: 20 } });
  // Falls within the 20 seconds that the service asked for, so the count stays at one. Once they
  // have passed, the same call sends the second request.
  act(() => void result.current.refresh());
  await later(0);
  expect(service.fetcher).toHaveBeenCalledOnce();
  expect(result.current.error).toBe(getUserErrorMessage("RATE_LIMITED"));
  await later(20_000);
  act(() => void result.current.refresh());
  expect(service.fetcher).toHaveBeenCalledTimes(2);
});
