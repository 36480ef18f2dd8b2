import type { TeamMember, TeamMemberUser } from "@shared/teams/members";
import { memberInitials } from "@shared/teams/people";
import { avatarToneColor, avatarToneForId } from "../../kit/avatar-tone";

export interface AssigneeOption {
  /** The user's id. */
  id: string;
  name: string;
  initials: string;
  color: string;
  avatarUrl?: string | undefined;
}

type Person = Pick<TeamMemberUser, "id" | "username"> & Partial<TeamMemberUser>;

/** In a personal list, the only option is the user. */
export const buildAssigneeOptions = (user: Person | null | undefined): AssigneeOption[] =>
  user ? [toOption(user)] : [];

export const buildTeamAssigneeOptions = (
  members: readonly TeamMember[],
  currentUserId: string | null | undefined,
): AssigneeOption[] =>
  members.map(({ userId, user }) => {
    const option = toOption({ username: "Member", ...user, id: userId });
    return userId === currentUserId ? { ...option, name: `${option.name} (you)` } : option;
  });

const toOption = ({ id, username, displayName, avatarUrl }: Person): AssigneeOption => ({
  id,
  name: username,
  initials: memberInitials(displayName, username),
  color: avatarToneColor(avatarToneForId(id)),
  avatarUrl: avatarUrl ?? undefined,
});
