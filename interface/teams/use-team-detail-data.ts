import type { Channel } from "@shared/teams/channels";
import type { TeamMember } from "@shared/teams/members";
import type { Team } from "@shared/teams/teams";
import { useState } from "react";
import { resolveErrorMessage } from "../base/error-messages";
import { useTeams } from "../core/teams/context";
import { createAccountCache, registerTeamCache } from "../data/client-caches";
import { onTeamsDataChanged } from "../data/data-events";
import { useStaleResource } from "../data/use-stale-resource";

interface TeamOverview {
  team: Team | null;
  members: readonly TeamMember[];
  channels: readonly Channel[];
}

const NOT_LOADED: TeamOverview = { team: null, members: [], channels: [] };

const teamOverviewCache = createAccountCache<TeamOverview>();
registerTeamCache(teamOverviewCache.invalidate);

async function fetchTeamOverview(teamId: string): Promise<TeamOverview> {
  const team = await window.teams.get(teamId);
  if (!team.callerRole) {
    return { ...NOT_LOADED, team };
  }
  const [{ members }, { channels }] = await Promise.all([
    window.teams.listMembers(teamId),
    window.teams.listChannels(teamId),
  ]);
  return { team, members, channels };
}

/** A team with its members and channels. One that the user's list holds is there at once, and the rest follows. */
export function useTeamDetailData(teamId: string) {
  const listed = useTeams().teams.find(({ id }) => id === teamId);
  const [wasListed, setWasListed] = useState(false);
  if (listed && !wasListed) {
    setWasListed(true);
  }
  const { data, error, refresh } = useStaleResource({
    cache: teamOverviewCache,
    key: teamId,
    initial: NOT_LOADED,
    fetcher: () => fetchTeamOverview(teamId),
    resolveError: (failure) => resolveErrorMessage(failure, "Failed to load team"),
    // Changes are heard only while the page is on show.
    forceOnMount: true,
    invalidateOn: onTeamsDataChanged,
    invalidationMode: "force",
    shouldHandle: (change) => change?.teamId === teamId && !change.deleted,
  });
  return {
    ...data,
    team: data.team ?? listed ?? null,
    error,
    /** It was deleted, or the user is no longer in it. */
    droppedFromList: wasListed && !listed,
    retryLoad: () => void refresh({ force: true }),
  };
}
