import { removeTeamInvitation, teamInvitations } from "../../core/teams/data/invitations";
import { useResource } from "../../data/resource";
import { watchAccount } from "../../data/write-queue";
import { useConfirmedAction, useToast } from "../../kit";
import { useCopyInviteCode } from "./share-code";

/**
 * A team's invitations for a `PendingInvitesSection` and an `AddMemberDialog`. Null loads nothing.
 * `revoking.ask` takes an invitation's id; the host words the question and spreads `revoking.dialog` on it.
 */
export function useTeamInvitations(teamId: string | null, { revokedMessage }: { revokedMessage: string }) {
  const { toast } = useToast();
  const { data: invitations, error, refresh } = useResource(teamInvitations, teamId);
  const revoking = useConfirmedAction<string>({
    async run(invitationId) {
      if (!teamId) {
        return;
      }
      const isSameAccount = watchAccount();
      try {
        await window.teams.revokeInvitation(teamId, invitationId);
        if (isSameAccount()) {
          removeTeamInvitation(teamId, invitationId);
          toast.success(revokedMessage);
        }
      } finally {
        teamInvitations.outdate(teamId);
      }
    },
    failureMessage: "Failed to revoke invitation",
  });
  return {
    invitations,
    pending: invitations.filter(({ status }) => status === "pending"),
    error,
    refresh,
    revoking,
    copyInviteCode: useCopyInviteCode(),
  };
}
