import type { Channel } from "@shared/teams/channels";
import type { TeamInvitation } from "@shared/teams/invitations";
import type { TeamMember } from "@shared/teams/members";
import type { TeamCustomRole } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { createAccountCache, registerTeamCache } from "../../data/client-caches";

/** Everything that the page of one team shows. */
export interface TeamDetailSnapshot {
  team: Team;
  parentTeam: Team | null;
  /** Root first. */
  ancestorTeams: Team[];
  subGroups: Team[];
  members: TeamMember[];
  invitations: TeamInvitation[];
  channels: Channel[];
  customRoles: TeamCustomRole[];
  /** Members of the parent team who aren't in this one. */
  directAddCandidates: TeamMember[];
  /** Why one of the sections couldn't be loaded. */
  partialError: string | null;
}

export const teamDetailCache = createAccountCache<TeamDetailSnapshot>();
export const invalidateTeamDetailCache = teamDetailCache.invalidate;
registerTeamCache(invalidateTeamDetailCache);
