import { CACHE_MAX_AGE_MS, CACHE_STALE_MS, createStaleCache, type StaleCache } from "./stale-cache";

const clearFunctions = new Set<() => void>();

/** For every cache that holds a user's data, once, where it is made. Answers its end, for one that has any. */
export function registerClearableCache(clear: () => void): () => void {
  clearFunctions.add(clear);
  return () => void clearFunctions.delete(clear);
}

let accountSession = 0;

/** Grows when the caches are emptied for another account: what was begun before belongs to the one that left. */
export const currentAccountSession = (): number => accountSession;

/** Nothing of one account may be left for the next. */
export function clearClientDataCaches(): void {
  accountSession += 1;
  for (const clear of clearFunctions) {
    clear();
  }
}

/** A cache of the signed-in user's data, with the usual ages unless others are given. */
export function createAccountCache<Value>(ages = { staleMs: CACHE_STALE_MS, maxAgeMs: CACHE_MAX_AGE_MS }) {
  const cache: StaleCache<Value> = createStaleCache(ages);
  registerClearableCache(cache.clear);
  return cache;
}

const forgetTeamFunctions = new Set<(teamId: string) => void>();

/** For every cache that holds what belongs to a team. Its owner may not be loaded at all. */
export function registerTeamCache(forgetTeam: (teamId: string) => void): void {
  forgetTeamFunctions.add(forgetTeam);
}

export function forgetDeletedTeam(teamId: string): void {
  for (const forgetTeam of forgetTeamFunctions) {
    forgetTeam(teamId);
  }
}
