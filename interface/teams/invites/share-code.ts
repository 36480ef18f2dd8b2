import type { TeamInvitation } from "@shared/teams/invitations";
import { formatInviteCode, inviteUsesRemaining } from "@shared/teams/invite-codes";
import type { TeamGuestGrants } from "@shared/teams/members";
import { copyTextToClipboard } from "../../base/clipboard";
import { t } from "../../base/i18n";
import { sameIdSet } from "../../core/teams/members/display";
import { useToast } from "../../kit/toasts/toast-provider";

/** What an invitation allows. Only guests have grants. */
export type InviteRights = Pick<TeamInvitation, "role" | "customRoleIds" | "guestGrants">;

/** Finds a valid code with exactly these rights. Another one would give access that isn't on screen. */
export const resolveInviteShareCode = (
  invitations: readonly TeamInvitation[],
  rights: InviteRights,
  now = Date.now(),
): string | null =>
  invitations.find(
    (invitation) =>
      invitation.inviteCode &&
      !invitation.email &&
      invitation.status === "pending" &&
      Date.parse(invitation.expiresAt) > now &&
      inviteUsesRemaining(invitation.maxUses, invitation.useCount) !== 0 &&
      givesSameRights(invitation, rights),
  )?.inviteCode ?? null;

const givesSameRights = (a: InviteRights, b: InviteRights) =>
  a.role === b.role &&
  sameIdSet(a.customRoleIds, b.customRoleIds) &&
  (a.role !== "guest" || Boolean(a.guestGrants && b.guestGrants && sameGrants(a.guestGrants, b.guestGrants)));

const sameGrants = (a: TeamGuestGrants, b: TeamGuestGrants) =>
  a.channelAccess === b.channelAccess &&
  sameIdSet(a.channelIds, b.channelIds) &&
  sameIdSet(a.projectIds, b.projectIds) &&
  sameIdSet(a.taskIds, b.taskIds);

export function useCopyInviteCode(): (code: string) => void {
  const { toast } = useToast();
  return (code) =>
    void copyTextToClipboard(formatInviteCode(code)).then(
      () => toast.success(t("Copied to clipboard")),
      () => toast.error(t("Could not copy")),
    );
}
