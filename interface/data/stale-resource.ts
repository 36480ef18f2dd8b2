import { DEVICE_OFFLINE_USER_MESSAGE, isDeviceOnline, isServiceInTrouble } from "@shared/errors/connectivity";
import { isRateLimitBackoffActive, noteRateLimitedFromError } from "../base/rate-limit";
import { currentAccountSession } from "./client-caches";
import { isDataFetchPaused } from "./fetch-pause";
import { retryLater } from "./retry-later";
import { readUsable, type StaleCache, type StaleEntry, type StaleRequest } from "./stale-cache";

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

/** What asking the service has brought. */
export type Fetched<Value> = { value: Value } | { failure: unknown };

export interface StaleFetchArgs<Value> {
  cache: StaleCache<Value>;
  key: string;
  force?: boolean | undefined;
  fetcher: () => Promise<Value>;
  /** Called whenever the service is asked, with the value to show until it answers, if there is one. */
  onAsk?: (held: { value: Value } | undefined) => void;
  /** Checked after a fetch. If false, the answer is dropped, because its owner no longer wants it. */
  shouldApplyRemoteUpdate?: () => boolean;
  deps?: Partial<typeof ENVIRONMENT>;
}

const ENVIRONMENT = {
  isBackoffActive: isDataFetchPaused,
  isRateLimited: isRateLimitBackoffActive,
  noteRateLimited: noteRateLimitedFromError,
  isOnline: () => isDeviceOnline() !== false,
};

/** The failure of a load that isn't sent because the service has asked to wait. */
export const RATE_LIMITED = { code: "RATE_LIMITED", message: "Too many attempts. Try again shortly." };
const OFFLINE = { code: "NETWORK_ERROR", message: DEVICE_OFFLINE_USER_MESSAGE };

/**
 * Loads one entry of a cache: from the cache if it is fresh, or else from the service. Never rejects. Resolves to
 * undefined if nothing has changed: the answer was dropped, or fetching is paused.
 */
export async function runStaleResourceFetch<Value>(args: StaleFetchArgs<Value>): Promise<Fetched<Value> | undefined> {
  const { cache, key, force, fetcher, onAsk, shouldApplyRemoteUpdate } = args;
  const { isBackoffActive, isRateLimited, noteRateLimited, isOnline } = { ...ENVIRONMENT, ...args.deps };
  // A running request is joined even if the entry is fresh: that costs nothing and brings newer data.
  const { action } = resolveStalePayloadFetch(cache, key, force || cache.inFlight.has(key));
  const usable = readUsable(cache, key);

  if (isBackoffActive()) {
    return !usable && isRateLimited() ? { failure: RATE_LIMITED } : undefined;
  }
  if (!isOnline()) {
    return usable ?? { failure: OFFLINE };
  }
  if (usable && action === "skip") {
    return usable;
  }

  const begunIn = currentAccountSession();
  const isSameAccount = () => begunIn === currentAccountSession();

  async function take(request: StaleRequest<Value>): Promise<Fetched<Value> | undefined> {
    let fetched: Fetched<Value>;
    try {
      fetched = { value: await request.answer };
    } catch (failure) {
      fetched = { failure };
      noteRateLimited(failure);
      if (isServiceInTrouble(failure)) {
        retryLater();
      }
    }
    if (shouldApplyRemoteUpdate?.() === false) {
      return undefined;
    }
    if ("value" in fetched && isSameAccount()) {
      cache.set(key, fetched.value, { outdated: request.outdated });
    }
    return fetched;
  }

  // A forced load needs a request from after the change. The older one is awaited all the same, to have something to
  // show.
  onAsk?.(usable);
  const first = fetchOnce(cache, key, fetcher);
  const cameLate = first.outdated;
  const fetched = await take(first);
  if (!cameLate || !isSameAccount() || isBackoffActive()) {
    return fetched;
  }
  onAsk?.(fetched && "value" in fetched ? fetched : usable);
  return take(fetchOnce(cache, key, fetcher));
}

/** Resolves to the cached value, after reading it again if it isn't fresh. Rejects when that read fails. */
export async function loadStaleResource<Value>(cache: StaleCache<Value>, key: string, fetcher: () => Promise<Value>) {
  const fetched = (await runStaleResourceFetch({ cache, key, fetcher })) ?? readUsable(cache, key);
  if (!fetched || "failure" in fetched) {
    throw fetched?.failure ?? RATE_LIMITED;
  }
  return fetched.value;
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
