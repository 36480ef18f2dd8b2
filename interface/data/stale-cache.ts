/** Ages of nearly every cache. */
export const CACHE_STALE_MS = 30_000;
export const CACHE_MAX_AGE_MS = 600_000;
export const INVITE_PREVIEW_MAX_AGE_MS = 300_000;

export interface StaleCacheAges {
  /** Younger than this an entry is fresh: nobody asks the service. */
  staleMs: number;
  /** Younger than this it is usable: shown at once, and renewed behind. */
  maxAgeMs: number;
}

export interface StaleEntry<Value> {
  value: Value;
  fetchedAt: number;
  /** The service is known to hold something newer. */
  outdated?: true;
}

export interface StaleRequest<Value> {
  accountSession: number;
  answer: Promise<Value>;
  /** Until the code that began it has run out. All who hear of one change thereby ask only once. */
  justBegun: boolean;
  /** It may have been read before a change. */
  outdated: boolean;
}

export interface StaleCache<Value> {
  /** Also an entry that is too old: readers judge it by its age. */
  get(key: string): StaleEntry<Value> | undefined;
  set(key: string, value: Value, options?: { outdated?: boolean | undefined }): void;
  /** After a change on the service: neither the entry nor the request under way passes for fresh. */
  outdate(key: string): void;
  /** Changes the entries that are there, which become no fresher by it. */
  amend(change: (value: Value, key: string) => Value): void;
  invalidate(key: string): void;
  clear(): void;
  /** A copy: keys may be invalidated while going through it. */
  keys(): string[];
  isFresh(entry: StaleEntry<Value> | undefined): boolean;
  isUsable(entry: StaleEntry<Value> | undefined): boolean;
  /** The requests under way, for those who load through this cache to share. */
  readonly inFlight: Map<string, StaleRequest<Value>>;
}

const isYounger = (since: number | undefined, ageMs: number) => since !== undefined && Date.now() - since < ageMs;

export function createStaleCache<Value>({ staleMs, maxAgeMs }: StaleCacheAges): StaleCache<Value> {
  const entries = new Map<string, StaleEntry<Value>>();
  const inFlight = new Map<string, StaleRequest<Value>>();
  return {
    get: (key) => entries.get(key),
    set(key, value, { outdated } = {}) {
      const fetchedAt = Date.now();
      for (const [other, entry] of entries) {
        if (other !== key && fetchedAt - entry.fetchedAt >= maxAgeMs) {
          entries.delete(other);
        }
      }
      entries.set(key, { value, fetchedAt, ...(outdated && { outdated }) });
    },
    outdate(key) {
      const entry = entries.get(key);
      const request = inFlight.get(key);
      if (entry) {
        entries.set(key, { ...entry, outdated: true });
      }
      if (request && !request.justBegun) {
        request.outdated = true;
      }
    },
    amend(change) {
      for (const [key, entry] of entries) {
        entries.set(key, { ...entry, value: change(entry.value, key) });
      }
    },
    invalidate: (key) => void entries.delete(key),
    clear: () => entries.clear(),
    keys: () => [...entries.keys()],
    isFresh: (entry) => !entry?.outdated && isYounger(entry?.fetchedAt, staleMs),
    isUsable: (entry) => isYounger(entry?.fetchedAt, maxAgeMs),
    inFlight,
  };
}

/** Knows when something was last fetched whose data lives elsewhere. */
export interface StaleFlagCache {
  get(key: string): number | undefined;
  mark(key: string): void;
  invalidate(key: string): void;
  clear(): void;
  isFresh(key: string): boolean;
  isUsable(key: string): boolean;
}

export function createStaleFlagCache({ staleMs, maxAgeMs }: StaleCacheAges): StaleFlagCache {
  const marks = new Map<string, number>();
  return {
    get: (key) => marks.get(key),
    mark: (key) => void marks.set(key, Date.now()),
    invalidate: (key) => void marks.delete(key),
    clear: () => marks.clear(),
    isFresh: (key) => isYounger(marks.get(key), staleMs),
    isUsable: (key) => isYounger(marks.get(key), maxAgeMs),
  };
}
