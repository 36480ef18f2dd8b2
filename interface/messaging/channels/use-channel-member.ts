import { isTeamGuest } from "@shared/teams/roles";
import { useMemo } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTeamPage } from "../../core/teams/page-context";
import type { ChannelMember } from "./permissions";

/** The signed-in user's roles, as the channels' permissions need them. */
export function useChannelMember(): ChannelMember {
  const { user } = useAuth();
  const { callerRole, members, customRoles } = useTeamPage();
  const own = members.find((member) => member.userId === user?.id);
  // After a change of role, the team can arrive before its members. A guest without grants would lose every channel.
  const systemRole = isTeamGuest(callerRole) && own && !own.guestGrants ? own.role : callerRole;
  return useMemo(
    () => ({
      customRoles,
      systemRole,
      memberRoleIds: own?.customRoleIds ?? [],
      guestGrants: own?.guestGrants,
    }),
    [customRoles, systemRole, own],
  );
}
