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

/** What a load tells its owner on the way. */
interface StaleFetchReceivers<Value> {
  data(value: Value): void;
  loading(active: boolean): void;
  refreshing(active: boolean): void;
  error(message: string | null): void;
  /** There is an outcome to show, be it a failure. */
  loaded(): void;
}

export interface StaleFetchArgs<Value> {
  cache: StaleCache<Value>;
  key: string;
  force?: boolean | undefined;
  fetcher: () => Promise<Value>;
  /** Whether this is still its owner's latest load. One that isn't changes nothing on screen. */
  isCurrent: () => boolean;
  /** What to show where nothing could be loaded. */
  fallback?: (() => Value) | undefined;
  resolveError: (failure: unknown) => string;
  /** Asked after a fetch. False drops its result: the owner's own changes are still on their way. */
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

/** Reads one entry of a cache, through the service where that is needed and possible. Never rejects. */
export async function runStaleResourceFetch<Value>(args: StaleFetchArgs<Value>): Promise<void> {
  const { cache, key, force, isCurrent, fallback, resolveError, emit } = args;
  const { isBackoffActive, isRateLimited, noteRateLimited, isOnline } = { ...ENVIRONMENT, ...args.deps };
  // What is under way will replace even a fresh entry, and costs no further request.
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
    if (!usable && fallback) {
      emit.data(fallback());
    }
    emit.error(resolveError(failure));
    emit.loaded();
  };

  if (isBackoffActive()) {
    if (usable) {
      emit.data(usable.value);
    } else if (isRateLimited()) {
      emit.error(resolveError(RATE_LIMITED));
    } else if (fallback) {
      emit.data(fallback());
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

  // A request from before the change is not the one that was asked for, but its answer is worth showing meanwhile.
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

/** Fills a cache ahead of its use. The screen that shows it joins the request, and tells of its failure. */
export const prefetchStaleResource = <Value>(cache: StaleCache<Value>, key: string, fetcher: () => Promise<Value>) =>
  runStaleResourceFetch({ cache, key, fetcher, emit: SILENT, isCurrent: () => false, resolveError: () => "" });

/** The cached value, read anew unless it is fresh. Rejects when that read fails. */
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

/** Throws where a load would answer with what it holds, however old, without asking the service. */
export function refuseWhileUnreachable(): void {
  if (!ENVIRONMENT.isOnline()) {
    throw OFFLINE;
  }
  if (ENVIRONMENT.isRateLimited()) {
    throw RATE_LIMITED;
  }
}

/** Joins the request for this key that is under way, whoever started it, or starts one. */
function fetchOnce<Value>({ inFlight }: StaleCache<Value>, key: string, fetcher: () => Promise<Value>) {
  const accountSession = currentAccountSession();
  const running = inFlight.get(key);
  if (running?.accountSession === accountSession) {
    return running;
  }
  // Also a fetcher that throws at once only rejects.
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
