import type { TeamMember } from "@shared/teams/members";
import { resolveUserPrimaryLabel } from "@shared/teams/people";
import { filterByQuery } from "../../../kit/fields/list-search";

/** Someone whose name isn't known goes by the beginning of their id. */
export const resolveTeamMemberPrimaryLabel = ({ user, userId }: Pick<TeamMember, "user" | "userId">): string =>
  user?.username ? resolveUserPrimaryLabel(user.displayName, user.username) : userId.slice(0, 8);

export const buildMemberByUserIdMap = (members: readonly TeamMember[]): Map<string, TeamMember> =>
  new Map(members.map((member) => [member.userId, member]));

export const filterMembersByQuery = (members: readonly TeamMember[], query: string): TeamMember[] =>
  filterByQuery(members, query, ({ user }) => [user?.displayName, user?.username]);
