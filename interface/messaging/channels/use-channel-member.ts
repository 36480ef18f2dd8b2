import { useMemo } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTeamPage } from "../../core/teams/page-context";
import type { ChannelMember } from "./permissions";

/** The signed-in user's roles, as the channels' permissions need them. */
export function useChannelMember(): ChannelMember {
  const { user } = useAuth();
  const { callerRole, members, customRoles } = useTeamPage();
  const own = members.find((member) => member.userId === user?.id);
  return useMemo(
    () => ({
      customRoles,
      systemRole: callerRole,
      memberRoleIds: own?.customRoleIds ?? [],
      guestGrants: own?.guestGrants,
    }),
    [customRoles, callerRole, own],
  );
}
