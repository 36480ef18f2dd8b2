import type { TeamInvitation } from "./invitations";
import { formatInviteCode } from "./invite-codes";
import type { TeamCustomRole } from "./roles";

export const MASKED_INVITE_CODE_LABEL = "••••-••••";
export const PENDING_CODE_INVITE_LABEL = "Invite code";

type PendingInvite = Partial<Pick<TeamInvitation, "email" | "inviteCode">>;

export const isCodePendingInvite = (invite: PendingInvite): boolean => !invite.email;

export const pendingInviteCanRevealCode = (invite: PendingInvite): boolean =>
  isCodePendingInvite(invite) && Boolean(invite.inviteCode);

export function pendingInviteRowTitle(invite: PendingInvite, options: { revealed?: boolean } = {}): string {
  if (invite.email) {
    return invite.email;
  }
  if (!invite.inviteCode) {
    return PENDING_CODE_INVITE_LABEL;
  }
  return options.revealed === false ? MASKED_INVITE_CODE_LABEL : formatInviteCode(invite.inviteCode);
}

/** The names of the invitation's custom roles, or that of its built-in role. */
export function inviteRoleLabel(
  invite: Pick<TeamInvitation, "role"> & Partial<Pick<TeamInvitation, "customRoleIds">>,
  customRoles: readonly Pick<TeamCustomRole, "id" | "name">[],
): string {
  const names = (invite.customRoleIds ?? []).map((roleId) => customRoles.find((role) => role.id === roleId)?.name);
  return names.filter(Boolean).join(", ") || invite.role;
}
