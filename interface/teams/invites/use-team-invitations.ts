import { removeTeamInvitation, teamInvitations } from "../../core/teams/data/invitations";
import { useResource } from "../../data/resource";
import { watchAccount } from "../../data/write-queue";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { useToast } from "../../kit/toasts/toast-provider";
import { useCopyInviteCode } from "./share-code";

/**
 * A team's invitations, for a `PendingInvitesSection` and an `AddMemberDialog`. If `teamId` is null, nothing is loaded.
 * Call `revoking.ask` with an invitation's id, and spread `revoking.dialog` on a confirmation dialog.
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
