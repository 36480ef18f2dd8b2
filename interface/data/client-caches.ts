import { CACHE_MAX_AGE_MS, CACHE_STALE_MS, createStaleCache, type StaleCache } from "./stale-cache";

const clearFunctions = new Set<() => void>();

/** Registers how a cache is emptied when another account signs in. Returns a function that unregisters it. */
export function registerClearableCache(clear: () => void): () => void {
  clearFunctions.add(clear);
  return () => void clearFunctions.delete(clear);
}

let accountSession = 0;

/**
 * A number that grows with every change of account, so that code can tell whether what it began still concerns the same
 * user.
 */
export const currentAccountSession = (): number => accountSession;

/** Empties every registered cache, so that no account sees the data of the one before. */
export function clearClientDataCaches(): void {
  accountSession += 1;
  for (const clear of clearFunctions) {
    clear();
  }
}

/** A cache of the signed-in user's data. It is emptied with the account. */
export function createAccountCache<Value>(ages = { staleMs: CACHE_STALE_MS, maxAgeMs: CACHE_MAX_AGE_MS }) {
  const cache: StaleCache<Value> = createStaleCache(ages);
  registerClearableCache(cache.clear);
  return cache;
}

const forgetTeamFunctions = new Set<(teamId: string) => void>();

/** Registers how a cache drops the data of a team that was deleted or left. */
export function registerTeamCache(forgetTeam: (teamId: string) => void): void {
  forgetTeamFunctions.add(forgetTeam);
}

export function forgetDeletedTeam(teamId: string): void {
  for (const forgetTeam of forgetTeamFunctions) {
    forgetTeam(teamId);
  }
}
