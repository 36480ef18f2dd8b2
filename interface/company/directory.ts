import type { TeamMember } from "@shared/teams/members";
import { useMemo } from "react";
import { useTeamMembers } from "../core/teams/data/sections";
import { buildMemberByUserIdMap, memberHandle, resolveTeamMemberPrimaryLabel } from "../core/teams/members/display";

export function resolveMemberNameById(userId: string, memberByUserId: ReadonlyMap<string, TeamMember>): string {
  const member = memberByUserId.get(userId);
  return member?.user?.username ? resolveTeamMemberPrimaryLabel(member) : memberHandle(null, userId);
}

export type CompanyDirectory = ReturnType<typeof useCompanyMemberDirectory>;

/** The members of the company's root team. `error` is only set if none could ever be loaded. */
export function useCompanyMemberDirectory(rootTeamId: string | null) {
  const { data: members, isLoading, isUnavailable, error, refresh } = useTeamMembers(rootTeamId);
  const directory = useMemo(() => {
    const memberByUserId = buildMemberByUserIdMap(members);
    return { members, memberByUserId, nameFor: (userId: string) => resolveMemberNameById(userId, memberByUserId) };
  }, [members]);
  return { ...directory, isLoading, error: isUnavailable ? error : null, refresh };
}
