import type { TeamMember } from "@shared/teams/members";
import type { Team } from "@shared/teams/teams";
import { useEffect, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { loadTeammateMentionDirectory } from "../../core/teams/members/roster";
import type { MentionUser } from "../../kit/mentions/people";

type SharedTeam = Pick<Team, "id" | "name">;

export interface TeammateMentionScope {
  mentionScopeUsers: readonly MentionUser[];
  sharedTeamsByUserId: ReadonlyMap<string, readonly SharedTeam[]>;
}

const NOBODY: TeammateMentionScope = { mentionScopeUsers: [], sharedTeamsByUserId: new Map() };

/** The people who can be mentioned in a personal note. Empty until the teams are loaded, or if that fails. */
export function useTeammateMentionScope(): TeammateMentionScope {
  const userId = useAuth().user?.id;
  const [scope, setScope] = useState(NOBODY);
  useEffect(() => {
    let isWanted = true;
    void loadTeammateMentionDirectory()
      .then(
        ({ users, teams, membersByTeamId }) => ({
          mentionScopeUsers: users.filter(({ id }) => id !== userId),
          sharedTeamsByUserId: collectSharedTeamsByUserId(teams, membersByTeamId, userId),
        }),
        () => NOBODY,
      )
      .then((loaded) => isWanted && setScope(loaded));
    return () => {
      isWanted = false;
    };
  }, [userId]);
  return scope;
}

export function collectSharedTeamsByUserId(
  teams: readonly SharedTeam[],
  membersByTeamId: ReadonlyMap<string, readonly Pick<TeamMember, "userId">[]>,
  currentUserId: string | undefined,
): Map<string, SharedTeam[]> {
  const shared = new Map<string, SharedTeam[]>();
  for (const { id, name } of teams.toSorted((one, other) => one.name.localeCompare(other.name))) {
    const userIds = new Set(membersByTeamId.get(id)?.map(({ userId }) => userId));
    if (currentUserId === undefined || userIds.delete(currentUserId)) {
      for (const userId of userIds) {
        shared.set(userId, [...(shared.get(userId) ?? []), { id, name }]);
      }
    }
  }
  return shared;
}
