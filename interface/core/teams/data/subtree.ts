import type { Team } from "@shared/teams/teams";
import { createAccountCache, currentAccountSession, registerTeamCache } from "../../../data/client-caches";

export const teamSubtreeCache = createAccountCache<readonly Team[]>();
registerTeamCache(teamSubtreeCache.invalidate);

/** Every team below this one, however deep. */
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
