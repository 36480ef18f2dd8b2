import { type SetStateAction, useCallback, useEffect, useRef, useState } from "react";
import { resolveErrorMessage } from "../base/error-messages";
import { useLatest } from "../base/use-latest";
import { currentAccountSession } from "./client-caches";
import { subscribeAccountSessionReset } from "./session-buses";
import { readUsable, type StaleCache } from "./stale-cache";
import { RATE_LIMITED, runStaleResourceFetch, type StaleFetchArgs } from "./stale-resource";
import { useSessionRecoveryRefresh } from "./use-session-recovery-refresh";

export interface StaleResourceConfig<Value> extends Pick<StaleFetchArgs<Value>, "cache" | "key" | "fetcher"> {
  /** The value shown while nothing usable is cached, and while disabled. */
  initial: Value;
  enabled?: boolean;
  resolveError?: (failure: unknown) => string;
  /** Ask the service on first use of each key, even if its value is still fresh. */
  forceOnMount?: boolean;
}

export interface StaleResourceState<Value> {
  data: Value;
  /**
   * Changes the value here and in the cache. Does nothing if the account has changed since this function was returned.
   */
  setData: (next: SetStateAction<Value>) => void;
  /** Nothing can be shown yet and the first value is being fetched. */
  isLoading: boolean;
  /** A value is shown and a newer one is being fetched. */
  isRefreshing: boolean;
  hasLoaded: boolean;
  error: string | null;
  /** The load failed and there is no older value to show. */
  isUnavailable: boolean;
  /** With `force`, resolves only with an answer to a request that was sent after this call. */
  refresh: (options?: RefreshOptions) => Promise<void>;
}

export interface RefreshOptions {
  force?: boolean;
  /** Don't report the load in `isRefreshing`. */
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

const showing = <Value>(held: { value: Value } | undefined): Partial<Shown<Value>> =>
  held ? { data: held.value, hasLoaded: true, error: null, isUnavailable: false } : {};

/**
 * Loads a value through a cache of the caller's own. For data that is written, or that events change, use a resource.
 */
export function useStaleResource<Value>(config: StaleResourceConfig<Value>): StaleResourceState<Value> {
  const { cache, key, enabled = true, forceOnMount = false } = config;

  const fromCache = (): Shown<Value> => {
    const usable = readUsable(cache, key);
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
    // Done while drawing, so that the old key's value is never shown for the new key.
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
        // The value has expired but is on screen. Keep it in the cache, so that a failed load doesn't remove it.
        cache.set(key, entry.value, { outdated: true });
      }
      const tell = (part: Partial<Shown<Value>>) => requests.current === request && change(part);
      const fetched = await runStaleResourceFetch({
        cache,
        key,
        force,
        fetcher: config.fetcher,
        onAsk: (held) => tell({ ...showing(held), loading: !held, refreshing: held !== undefined && !quiet }),
      });
      tell({ loading: false, refreshing: false });
      if (!fetched) {
        // Fetching is paused. Another screen may have cached a newer value since.
        const held = readUsable(cache, key);
        tell(held ? { data: held.value } : {});
      } else if ("value" in fetched) {
        tell(showing(fetched));
      } else {
        const { failure } = fetched;
        tell({
          error: (config.resolveError ?? resolveErrorMessage)(failure),
          // Only depends on what this component had: another screen may cache something later.
          isUnavailable: !readUsable(cache, key),
          // While the service has asked to wait, nothing is loaded.
          ...(failure !== RATE_LIMITED && { hasLoaded: true }),
        });
      }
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
      // The cache is ahead of `shown` when the value was set twice since the last render.
      const entry = cache.get(key);
      const before = (readUsable(cache, key) ?? { value: shown.data }).value;
      const data = next instanceof Function ? next(before) : next;
      cache.set(key, data, { outdated: entry?.outdated });
      setShown((current) =>
        current.key === key && current.cache === cache ? { ...current, data, isUnavailable: false } : current,
      );
    },
    [latest, accountSession],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of any of these loads the data again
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
