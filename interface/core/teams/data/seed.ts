import type { Team } from "@shared/teams/teams";
import { type TeamCore, teamCore, teamSubGroups } from "./team";

/** What is known about a team from other requests, so that its page can be shown at once. */
export function resolveTeamNavigationSeed(teamId: string, listedTeams: readonly Team[]): TeamCore | undefined {
  const listed = listedTeams.find(({ id }) => id === teamId);
  return (
    findSubgroupSeed(teamId) ??
    findAncestorReferenceSeed(teamId) ??
    (listed && { team: listed, ancestorTeams: buildAncestorChainFromReferences(listed, listedTeams) })
  );
}

/** The teams from the root to this one. Undefined if it hasn't been loaded. */
function peekChainThrough(teamId: string): readonly Team[] | undefined {
  const core = teamCore.peek(teamId);
  return core?.team ? [...core.ancestorTeams, core.team] : undefined;
}

function findSubgroupSeed(teamId: string): TeamCore | undefined {
  const team = teamSubGroups
    .peekAll()
    .flat()
    .find(({ id }) => id === teamId);
  const ancestorTeams = team?.parentTeamId && peekChainThrough(team.parentTeamId);
  return ancestorTeams ? { team, ancestorTeams } : undefined;
}

function findAncestorReferenceSeed(teamId: string): TeamCore | undefined {
  for (const { ancestorTeams } of teamCore.peekAll()) {
    const team = ancestorTeams.find(({ id }) => id === teamId);
    if (team) {
      return { team, ancestorTeams: ancestorTeams.slice(0, ancestorTeams.indexOf(team)) };
    }
  }
  return undefined;
}

/** If a parent isn't known, the list doesn't reach the root. */
function buildAncestorChainFromReferences(team: Team, listedTeams: readonly Team[]): readonly Team[] {
  const chain: Team[] = [];
  let parentId = team.parentTeamId;
  while (parentId && !chain.some(({ id }) => id === parentId)) {
    const above = peekChainThrough(parentId);
    const parent = listedTeams.find(({ id }) => id === parentId);
    if (above || !parent) {
      return [...(above ?? []), ...chain];
    }
    chain.unshift(parent);
    parentId = parent.parentTeamId;
  }
  return chain;
}
