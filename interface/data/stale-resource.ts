import { DEVICE_OFFLINE_USER_MESSAGE, isDeviceOnline, isServerUnreachableError } from "@shared/errors/connectivity";
import { isRateLimitBackoffActive, noteRateLimitedFromError } from "../base/rate-limit";
import { currentAccountSession } from "./client-caches";
import { isDataFetchPaused } from "./fetch-pause";
import { retryLater } from "./retry-later";
import type { StaleCache, StaleEntry, StaleRequest } from "./stale-cache";

export interface StaleFetchResolution<Value> {
  entry: StaleEntry<Value> | undefined;
  action: "skip" | "background-refresh" | "cold-load";
  hasUsable: boolean;
  isFresh: boolean;
}

export function resolveStalePayloadFetch<Value>(
  cache: StaleCache<Value>,
  key: string,
  force = false,
): StaleFetchResolution<Value> {
  const entry = cache.get(key);
  const hasUsable = cache.isUsable(entry);
  const isFresh = hasUsable && cache.isFresh(entry);
  const action = !hasUsable ? "cold-load" : isFresh && !force ? "skip" : "background-refresh";
  return { entry, action, hasUsable, isFresh };
}

/** Callbacks that report the progress of a load. */
interface StaleFetchReceivers<Value> {
  data(value: Value): void;
  loading(active: boolean): void;
  refreshing(active: boolean): void;
  error(message: string | null): void;
  /** The load has ended, with a value or a failure. */
  loaded(): void;
}

export interface StaleFetchArgs<Value> {
  cache: StaleCache<Value>;
  key: string;
  force?: boolean | undefined;
  fetcher: () => Promise<Value>;
  /** Whether this is still the latest load of its owner. Any other changes nothing on screen. */
  isCurrent: () => boolean;
  resolveError: (failure: unknown) => string;
  /** Checked after a fetch. If false, the answer is dropped, because changes by the user are still being sent. */
  shouldApplyRemoteUpdate?: (() => boolean) | undefined;
  emit: StaleFetchReceivers<Value>;
  deps?: Partial<typeof ENVIRONMENT>;
}

const ENVIRONMENT = {
  isBackoffActive: isDataFetchPaused,
  isRateLimited: isRateLimitBackoffActive,
  noteRateLimited: noteRateLimitedFromError,
  isOnline: () => isDeviceOnline() !== false,
};

const RATE_LIMITED = { code: "RATE_LIMITED", message: "Too many attempts. Try again shortly." };
const OFFLINE = { code: "NETWORK_ERROR", message: DEVICE_OFFLINE_USER_MESSAGE };

/** Loads one entry of a cache: from the cache if it is fresh, or else from the service. Never rejects. */
export async function runStaleResourceFetch<Value>(args: StaleFetchArgs<Value>): Promise<void> {
  const { cache, key, force, isCurrent, resolveError, emit } = args;
  const { isBackoffActive, isRateLimited, noteRateLimited, isOnline } = { ...ENVIRONMENT, ...args.deps };
  // A running request is joined even if the entry is fresh: that costs nothing and brings newer data.
  const { entry, action } = resolveStalePayloadFetch(cache, key, force || cache.inFlight.has(key));
  const usable = action === "cold-load" ? undefined : entry;

  const end = () => {
    emit.loading(false);
    emit.refreshing(false);
  };
  const show = (value: Value) => {
    emit.data(value);
    emit.loaded();
    emit.error(null);
  };
  const fail = (failure: unknown) => {
    emit.error(resolveError(failure));
    emit.loaded();
  };

  if (isBackoffActive()) {
    if (usable) {
      emit.data(usable.value);
    } else if (isRateLimited()) {
      emit.error(resolveError(RATE_LIMITED));
    }
    end();
    return;
  }
  if (usable) {
    show(usable.value);
  }
  if (!isOnline()) {
    if (!usable) {
      fail(OFFLINE);
    }
    end();
    return;
  }
  if (action === "skip") {
    end();
    return;
  }
  if (usable) {
    emit.refreshing(true);
  } else {
    emit.loading(true);
  }

  const begunIn = currentAccountSession();
  const isSameAccount = () => begunIn === currentAccountSession();

  async function take(request: StaleRequest<Value>) {
    try {
      const value = await request.answer;
      if (args.shouldApplyRemoteUpdate?.() !== false) {
        if (isSameAccount()) {
          cache.set(key, value, { outdated: request.outdated });
        }
        if (isCurrent()) {
          show(value);
        }
      }
    } catch (failure) {
      noteRateLimited(failure);
      if (isServerUnreachableError(failure)) {
        retryLater();
      }
      if (isCurrent()) {
        fail(failure);
      }
    }
  }

  // A forced load needs a request from after the change. The older one is awaited all the same, to have something to
  // show.
  const first = fetchOnce(cache, key, args.fetcher);
  const cameLate = first.outdated;
  await take(first);
  if (cameLate && isSameAccount() && !isBackoffActive()) {
    await take(fetchOnce(cache, key, args.fetcher));
  }
  if (isCurrent()) {
    end();
  }
}

const SILENT: StaleFetchReceivers<unknown> = {
  data() {},
  loading() {},
  refreshing() {},
  error() {},
  loaded() {},
};

/** Fills a cache before the data is needed. The screen that shows it joins the same request and reports its failure. */
export const prefetchStaleResource = <Value>(cache: StaleCache<Value>, key: string, fetcher: () => Promise<Value>) =>
  runStaleResourceFetch({ cache, key, fetcher, emit: SILENT, isCurrent: () => false, resolveError: () => "" });

/** Resolves to the cached value, after reading it again if it isn't fresh. Rejects when that read fails. */
export function loadStaleResource<Value>(cache: StaleCache<Value>, key: string, fetcher: () => Promise<Value>) {
  let outcome: () => Value = () => {
    throw RATE_LIMITED;
  };
  const data = (value: Value) => {
    outcome = () => value;
  };
  const resolveError = (failure: unknown) => {
    outcome = () => {
      throw failure;
    };
    return "";
  };
  const emit = { ...SILENT, data };
  return runStaleResourceFetch({ cache, key, fetcher, emit, isCurrent: () => true, resolveError }).then(() =>
    outcome(),
  );
}

/**
 * Throws when offline or rate limited. For callers that need an answer from the service: a load would return the old
 * value.
 */
export function refuseWhileUnreachable(): void {
  if (!ENVIRONMENT.isOnline()) {
    throw OFFLINE;
  }
  if (ENVIRONMENT.isRateLimited()) {
    throw RATE_LIMITED;
  }
}

/** Returns the running request for this key, or starts one. */
function fetchOnce<Value>({ inFlight }: StaleCache<Value>, key: string, fetcher: () => Promise<Value>) {
  const accountSession = currentAccountSession();
  const running = inFlight.get(key);
  if (running?.accountSession === accountSession) {
    return running;
  }
  // Turns an exception of the fetcher into a rejection.
  const answer = new Promise<Value>((resolve) => resolve(fetcher()));
  const started: StaleRequest<Value> = { accountSession, answer, justBegun: true, outdated: false };
  queueMicrotask(() => {
    started.justBegun = false;
  });
  const forget = () => {
    if (inFlight.get(key) === started) {
      inFlight.delete(key);
    }
  };
  inFlight.set(key, started);
  started.answer.then(forget, forget);
  return started;
}
