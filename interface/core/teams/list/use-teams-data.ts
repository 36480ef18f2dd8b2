import type { Team } from "@shared/teams/teams";
import { useEffect, useState } from "react";
import { createAccountCache } from "../../../data/client-caches";
import { onTeamsDataChanged } from "../../../data/data-events";
import { shouldSkipSyncFallbackPoll } from "../../../data/polling";
import { subscribeAccountSessionReset } from "../../../data/session-buses";
import { useSync } from "../../../data/sync-provider";
import { useStaleResource } from "../../../data/use-stale-resource";
import { useSyncInvalidation } from "../../../data/use-sync-invalidation";
import { mergeRemoteTeamsWithRecent, type RecentTeams, shouldRefreshTeamsListOnSync } from "./merge";
import { createTeamsSyncGuard, isTeamsSyncBlocked } from "./sync-guard";

export const TEAMS_LIST_CACHE_KEY = "all";
export const teamsListCache = createAccountCache<readonly Team[]>();

export const EMPTY_TEAMS: readonly Team[] = [];

/** All of the user's teams, in both life contexts. */
export function useTeamsData(isSignedIn: boolean) {
  const { connected } = useSync();
  const [guard, setGuard] = useState(createTeamsSyncGuard);
  const [recent] = useState<RecentTeams>(() => new Map());

  useEffect(
    () =>
      subscribeAccountSessionReset(() => {
        recent.clear();
        // Running changes of the last account must not delay this one's list.
        setGuard(createTeamsSyncGuard());
      }),
    [recent],
  );

  const list = useStaleResource({
    cache: teamsListCache,
    key: TEAMS_LIST_CACHE_KEY,
    enabled: isSignedIn,
    initial: EMPTY_TEAMS,
    fallback: () => EMPTY_TEAMS,
    async fetcher() {
      const { teams } = await window.teams.list({});
      return mergeRemoteTeamsWithRecent(teams, teamsListCache.get(TEAMS_LIST_CACHE_KEY)?.value ?? [], recent);
    },
    shouldApplyRemoteUpdate: () => !isTeamsSyncBlocked(guard),
    invalidateOn: onTeamsDataChanged,
    invalidationMode: "cache-bust",
    shouldHandle: (change) => !isTeamsSyncBlocked(guard) && shouldRefreshTeamsListOnSync(change),
  });

  const { refresh, setData } = list;

  // If only one team's fields have changed, reload that team instead of the whole list.
  useSyncInvalidation(
    async (_, change) => {
      const listed = list.data.find(({ id }) => id === change?.teamId);
      // After an error, the next reload of the list includes the change.
      const changed = listed && (await window.teams.get(listed.id).catch(() => null));
      if (changed) {
        setData((teams) => teams.map((team) => (team.id === changed.id ? { ...team, ...changed } : team)));
      }
    },
    onTeamsDataChanged,
    { enabled: isSignedIn, shouldHandle: (change) => change?.scope === "core" },
  );

  useEffect(() => {
    if (!isSignedIn) {
      return;
    }
    async function catchUp() {
      if (!(await shouldSkipSyncFallbackPoll(connected))) {
        await refresh();
      }
    }
    window.addEventListener("focus", catchUp);
    return () => window.removeEventListener("focus", catchUp);
  }, [isSignedIn, connected, refresh]);

  return { ...list, guard, recent };
}
