import { type SetStateAction, useCallback, useEffect, useRef, useState } from "react";
import { resolveErrorMessage } from "../base/error-messages";
import { useLatest } from "../base/use-latest";
import { currentAccountSession } from "./client-caches";
import type { SubscribeDataChanged } from "./data-events";
import { subscribeAccountSessionReset } from "./session-buses";
import type { StaleCache } from "./stale-cache";
import { runStaleResourceFetch, type StaleFetchArgs } from "./stale-resource";
import { useSessionRecoveryRefresh } from "./use-session-recovery-refresh";
import { type SyncInvalidationOptions, useSyncInvalidation } from "./use-sync-invalidation";

export interface StaleResourceConfig<Value, Detail = unknown>
  extends Pick<StaleFetchArgs<Value>, "cache" | "key" | "fetcher" | "fallback" | "shouldApplyRemoteUpdate"> {
  /** Shown while nothing usable is cached, and while disabled. */
  initial: Value;
  enabled?: boolean;
  resolveError?: (failure: unknown) => string;
  invalidateOn?: SubscribeDataChanged<Detail>;
  invalidationMode?: SyncInvalidationOptions<Detail>["mode"];
  shouldHandle?: SyncInvalidationOptions<Detail>["shouldHandle"];
  refreshOnFocus?: boolean;
  /** The first load of each key asks the service however fresh the entry is. */
  forceOnMount?: boolean;
}

export interface StaleResourceState<Value> {
  data: Value;
  /** Also writes the cache, where the value is fresh again unless outdated. One handed out for an earlier account does nothing. */
  setData: (next: SetStateAction<Value>) => void;
  /** There was nothing to show yet, and it is being fetched. */
  isLoading: boolean;
  /** What is shown is being renewed. */
  isRefreshing: boolean;
  hasLoaded: boolean;
  error: string | null;
  /** There is an error and nothing but the error. */
  isUnavailable: boolean;
  /** A forced one ends with an answer that was asked for after it. */
  refresh: (options?: RefreshOptions) => Promise<void>;
}

export interface RefreshOptions {
  force?: boolean;
  /** Without `isRefreshing`. */
  quiet?: boolean;
}

interface Shown<Value> {
  cache: StaleCache<Value>;
  key: string;
  data: Value;
  loading: boolean;
  refreshing: boolean;
  hasLoaded: boolean;
  error: string | null;
  isUnavailable: boolean;
}

/** Loads through a cache that its owner keeps. What is written or follows events is better off as a resource. */
export function useStaleResource<Value, Detail = unknown>(
  config: StaleResourceConfig<Value, Detail>,
): StaleResourceState<Value> {
  const { cache, key, enabled = true, forceOnMount = false, refreshOnFocus = false } = config;

  const fromCache = (): Shown<Value> => {
    const entry = cache.get(key);
    const usable = cache.isUsable(entry) ? entry : undefined;
    return {
      cache,
      key,
      data: usable && enabled ? usable.value : config.initial,
      loading: enabled && !usable,
      refreshing: false,
      hasLoaded: usable !== undefined,
      error: null,
      isUnavailable: false,
    };
  };

  const [stored, setShown] = useState(fromCache);
  let shown = stored;
  if (stored.key !== key || stored.cache !== cache) {
    // At once, so that nothing of the old key is ever drawn as the new one's.
    shown = fromCache();
    setShown(shown);
  }

  const latest = useLatest({ config, enabled, shown, fromCache });
  const requests = useRef(0);

  const load = useCallback(
    async ({ force, quiet }: RefreshOptions) => {
      const request = ++requests.current;
      const { config, enabled, shown } = latest.current;
      const { cache, key } = config;
      const change = (part: Partial<Shown<Value>>) =>
        setShown((before) => (before.key === key && before.cache === cache ? { ...before, ...part } : before));
      if (!enabled) {
        change({ data: config.initial, loading: false, refreshing: false });
        return;
      }
      const entry = cache.get(key);
      if (entry && !cache.isUsable(entry) && shown.hasLoaded && !shown.isUnavailable) {
        // Too old to be brought on screen, but it is there: a load that fails must not take it away.
        cache.set(key, entry.value, { outdated: true });
      }
      await runStaleResourceFetch({
        cache,
        key,
        force,
        fetcher: config.fetcher,
        isCurrent: () => requests.current === request,
        fallback: config.fallback,
        resolveError: config.resolveError ?? resolveErrorMessage,
        shouldApplyRemoteUpdate: () => latest.current.config.shouldApplyRemoteUpdate?.() !== false,
        emit: {
          data: (data) => change({ data }),
          loading: (loading) => change({ loading }),
          refreshing: (refreshing) => change({ refreshing: refreshing && !quiet }),
          // As it was then: what another screen has cached since isn't shown here.
          error: (error) => change({ error, isUnavailable: error !== null && !cache.isUsable(cache.get(key)) }),
          loaded: () => change({ hasLoaded: true }),
        },
      });
    },
    [latest],
  );

  const refresh = useCallback(
    (options: RefreshOptions = {}) => {
      const { cache, key } = latest.current.config;
      if (options.force) {
        cache.outdate(key);
      }
      return load(options);
    },
    [latest, load],
  );

  const accountSession = currentAccountSession();
  const setData = useCallback(
    (next: SetStateAction<Value>) => {
      if (accountSession !== currentAccountSession()) {
        return;
      }
      const { config, shown } = latest.current;
      const { cache, key } = config;
      // The cache already has what was set since the last render.
      const entry = cache.get(key);
      const before = entry && cache.isUsable(entry) ? entry.value : shown.data;
      const data = next instanceof Function ? next(before) : next;
      cache.set(key, data, { outdated: entry?.outdated });
      setShown((current) =>
        current.key === key && current.cache === cache ? { ...current, data, isUnavailable: false } : current,
      );
    },
    [latest, accountSession],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them asks for a load of its own
  useEffect(() => {
    void load({ force: forceOnMount });
  }, [cache, key, enabled, forceOnMount, load]);

  useEffect(
    () =>
      subscribeAccountSessionReset(() => {
        setShown(latest.current.fromCache());
        void load({ force: true });
      }),
    [latest, load],
  );

  useEffect(() => {
    if (!refreshOnFocus || !enabled) {
      return;
    }
    const renew = () => void refresh();
    window.addEventListener("focus", renew);
    return () => window.removeEventListener("focus", renew);
  }, [refreshOnFocus, enabled, refresh]);

  useSyncInvalidation(refresh, config.invalidateOn, {
    enabled,
    mode: config.invalidationMode,
    shouldHandle: config.shouldHandle,
  });
  useSessionRecoveryRefresh(refresh, shown.error !== null, { refreshRef: useLatest(refresh), enabled });

  const { data, refreshing, hasLoaded, error, isUnavailable } = shown;
  return {
    data,
    setData,
    isLoading: shown.loading && !hasLoaded,
    isRefreshing: refreshing,
    hasLoaded,
    error,
    isUnavailable,
    refresh,
  };
}
