import type { DiscoverTeam, Team } from "@shared/teams/teams";
import type { TeamsChanged } from "../../../data/data-events";

export const RECENT_TEAM_RETENTION_MS = 60_000;

/** When each team was created or joined here. */
export type RecentTeams = Map<string, number>;

/** An answer may be older than a team just created or joined. `recent` loses the teams that need no more keeping. */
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

/** A later record of a team stands in the place of its first. */
export const mergeDiscoverTeams = (...lists: readonly DiscoverTeam[][]): DiscoverTeam[] => [
  ...new Map(lists.flat().map((team) => [team.id, team])).values(),
];

export const shouldRefreshTeamsListOnSync = ({ deleted, scope = "full" }: TeamsChanged = {}): boolean =>
  deleted === true || scope === "full" || scope === "members";
