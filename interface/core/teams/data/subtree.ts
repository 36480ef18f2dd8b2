import type { Team } from "@shared/teams/teams";
import { createAccountCache, currentAccountSession, registerTeamCache } from "../../../data/client-caches";
import { registerTeamSection } from "./section";

export const teamSubtreeCache = createAccountCache<readonly Team[]>();

/** A new or deleted team may belong to any of them. */
function outdateSubtrees() {
  for (const teamId of teamSubtreeCache.keys()) {
    teamSubtreeCache.outdate(teamId);
  }
}
registerTeamSection(outdateSubtrees);
registerTeamCache((teamId) => {
  teamSubtreeCache.invalidate(teamId);
  outdateSubtrees();
});

/** All teams below this one, at any depth. */
export async function fetchTeamSubtree(teamId: string): Promise<readonly Team[]> {
  const entry = teamSubtreeCache.get(teamId);
  if (entry && teamSubtreeCache.isFresh(entry)) {
    return entry.value;
  }
  const begunIn = currentAccountSession();
  const { teams } = await window.teams.listSubtree(teamId);
  if (begunIn === currentAccountSession()) {
    teamSubtreeCache.set(teamId, teams);
  }
  return teams;
}
