import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveTeamGoneMessage } from "@shared/teams/team-gone";
import type { Team } from "@shared/teams/teams";
import { onTeamsDataChanged, type TeamsChanged } from "../../../data/data-events";
import { createResource } from "../../../data/resource";
import { keepIfSame } from "../../../data/reuse-unchanged";
import { CACHE_MAX_AGE_MS } from "../../../data/stale-cache";
import { announces, createTeamListSection, createTeamSection, registerTeamSection } from "./section";

export interface TeamCore {
  team: Team | null;
  /** The root comes first. If an ancestor couldn't be loaded, the list starts below it. */
  ancestorTeams: readonly Team[];
  /** Set if the team was deleted. In English. */
  goneMessage?: string;
}

/** A change of members may change the user's role, and changes the number of members. */
const CORE_SCOPES = ["core", "members"] as const;

export const teamCore = createTeamSection<TeamCore>(CORE_SCOPES, { team: null, ancestorTeams: [] }, readTeamCore);

export const teamSubGroups = createTeamListSection(["subgroups"], async (teamId) => {
  const team = teamCore.peek(teamId)?.team ?? (await teamCore.load(teamId)).team;
  return team?.callerRole
    ? (await window.teams.list({ lifeContext: team.lifeContext, parentTeamId: teamId })).teams
    : [];
});

/** Kept longer than the team itself, because each ancestor takes a request. */
const ancestorChains = createResource<Team, readonly Team[], TeamsChanged>({
  keyOf: ({ id, parentTeamId }) => `${id}:${parentTeamId}`,
  teamOf: ({ id }) => id,
  initial: [],
  read: fetchTeamAncestorChain,
  ages: { staleMs: CACHE_MAX_AGE_MS, maxAgeMs: CACHE_MAX_AGE_MS },
  changedBy: onTeamsDataChanged,
  concerns: (change, { id }) => announces(change, id, CORE_SCOPES),
});
registerTeamSection((teamId) => ancestorChains.outdate(({ id }) => id === teamId));

async function readTeamCore(teamId: string, held: TeamCore | undefined): Promise<TeamCore> {
  let team: Team;
  try {
    team = await window.teams.get(teamId);
  } catch (failure) {
    const { code, details } = normalizeAuthIpcError(failure);
    const goneMessage = resolveTeamGoneMessage(code, details);
    if (goneMessage) {
      return { team: null, ancestorTeams: [], goneMessage };
    }
    throw failure;
  }
  const ancestorTeams = team.parentTeamId ? await ancestorChains.load(team).catch(() => []) : [];
  if ((ancestorTeams[0] ?? team).parentTeamId) {
    // The list doesn't reach the root, so load it again next time.
    ancestorChains.outdate(team);
  }
  return keepIfSame(held, { team, ancestorTeams });
}

/** Stops at the first ancestor that can't be loaded, without an error. */
async function fetchTeamAncestorChain(team: Team): Promise<readonly Team[]> {
  const chain: Team[] = [];
  let parentId = team.parentTeamId;
  while (parentId && !chain.some(({ id }) => id === parentId)) {
    const parent = await window.teams.get(parentId).catch(() => null);
    if (parent) {
      chain.unshift(parent);
    }
    parentId = parent?.parentTeamId ?? null;
  }
  return chain;
}
