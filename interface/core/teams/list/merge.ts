import type { DiscoverTeam, Team } from "@shared/teams/teams";
import type { TeamsChanged } from "../../../data/data-events";

export const RECENT_TEAM_RETENTION_MS = 60_000;

/** The time at which each team was created or joined in this window, by team id. */
export type RecentTeams = Map<string, number>;

/**
 * Adds teams that were just created or joined to a list that may be older. Removes those from `recent` that the list
 * now contains.
 */
export function mergeRemoteTeamsWithRecent(
  remote: readonly Team[],
  previous: readonly Team[],
  recent: RecentTeams,
  now = Date.now(),
): readonly Team[] {
  const kept: Team[] = [];
  for (const [teamId, since] of recent) {
    if (now - since > RECENT_TEAM_RETENTION_MS || remote.some(({ id }) => id === teamId)) {
      recent.delete(teamId);
    } else {
      kept.push(...previous.filter(({ id }) => id === teamId));
    }
  }
  return kept.length > 0 ? [...kept, ...remote] : remote;
}

/** If a team is listed twice, the later record is used at the first position. */
export const mergeDiscoverTeams = (...lists: readonly DiscoverTeam[][]): DiscoverTeam[] => [
  ...new Map(lists.flat().map((team) => [team.id, team])).values(),
];

export const shouldRefreshTeamsListOnSync = ({ deleted, scope = "full" }: TeamsChanged = {}): boolean =>
  deleted === true || scope === "full" || scope === "members";
