import type { DiscoverTeam } from "@shared/teams/teams";
import { useCallback, useEffect, useRef, useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { t } from "../../../base/i18n";
import { isRateLimitError } from "../../../base/rate-limit";
import { registerClearableCache } from "../../../data/client-caches";
import { onTeamsDataChanged } from "../../../data/data-events";
import { subscribeAccountSessionReset } from "../../../data/session-buses";
import { CACHE_MAX_AGE_MS, CACHE_STALE_MS, createStaleFlagCache } from "../../../data/stale-cache";
import { useSyncInvalidation } from "../../../data/use-sync-invalidation";
import { useToast } from "../../../kit";
import { mergeDiscoverTeams } from "./merge";
import { TEAMS_LIST_CACHE_KEY } from "./use-teams-data";

export const discoverFetchCache = createStaleFlagCache({ staleMs: CACHE_STALE_MS, maxAgeMs: CACHE_MAX_AGE_MS });
registerClearableCache(discoverFetchCache.clear);

interface Discovered {
  teams: readonly DiscoverTeam[];
  isRefreshing: boolean;
  isLoaded: boolean;
  error: string | null;
}

const NOTHING_YET: Discovered = { teams: [], isRefreshing: false, isLoaded: false, error: null };

/** The public teams of both life contexts. Loaded on request. */
export function useDiscoverTeams(isSignedIn: boolean) {
  const { toast } = useToast();
  const [discovered, setDiscovered] = useState(NOTHING_YET);
  const requests = useRef(0);
  const hasLoaded = useRef(false);

  useEffect(() => {
    const forget = () => {
      requests.current += 1;
      hasLoaded.current = false;
      setDiscovered(NOTHING_YET);
    };
    if (!isSignedIn) {
      forget();
    }
    return subscribeAccountSessionReset(forget);
  }, [isSignedIn]);

  const refresh = useCallback(
    async ({ force }: { force?: boolean } = {}) => {
      if (!isSignedIn || (hasLoaded.current && !force && discoverFetchCache.isFresh(TEAMS_LIST_CACHE_KEY))) {
        return;
      }
      const request = ++requests.current;
      const change = (part: Partial<Discovered>) => setDiscovered((before) => ({ ...before, ...part }));
      change({ isRefreshing: hasLoaded.current });
      try {
        const [personal, business] = await Promise.all([
          window.teams.discover({ lifeContext: "personal" }),
          window.teams.discover({ lifeContext: "business" }),
        ]);
        if (request === requests.current) {
          hasLoaded.current = true;
          discoverFetchCache.mark(TEAMS_LIST_CACHE_KEY);
          change({ teams: mergeDiscoverTeams(personal.teams, business.teams), isLoaded: true, error: null });
        }
      } catch (failure) {
        // The window's banner already shows a rate limit.
        if (request === requests.current && !isRateLimitError(failure)) {
          hasLoaded.current = true;
          change({ isLoaded: true, error: resolveErrorMessage(failure, "Failed to load public teams") });
        }
      }
      if (request === requests.current) {
        change({ isRefreshing: false });
      }
    },
    [isSignedIn],
  );

  const remove = useCallback((teamId: string) => {
    setDiscovered((before) => ({ ...before, teams: before.teams.filter(({ id }) => id !== teamId) }));
  }, []);

  // Deleting a company sends an event for each of its departments. Combine them into one reload.
  const heard = useRef<{ force: boolean; isDeletion: boolean } | null>(null);
  function answerChanges() {
    const { force = false, isDeletion = false } = heard.current ?? {};
    heard.current = null;
    if (isDeletion) {
      toast.info(t("A team you were in has been deleted."));
    }
    void refresh({ force });
  }
  useSyncInvalidation(
    ({ force }, change) => {
      if (change?.teamId && !change.deleted) {
        return;
      }
      if (!heard.current) {
        queueMicrotask(answerChanges);
      }
      heard.current = {
        force: force || heard.current?.force === true,
        isDeletion: change?.deleted === true || heard.current?.isDeletion === true,
      };
    },
    onTeamsDataChanged,
    { enabled: isSignedIn },
  );

  return { ...discovered, refresh, remove };
}
