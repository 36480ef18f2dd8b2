import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useTeamPage } from "../../core/teams/page-context";

const addMemberDialog = lazyModule(() => import("../invites/add-member-dialog"));

/** Only rendered for members who may invite. The page loads the invitations while it is open. */
export function TeamInviteDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { team, members, customRoles, callerRole, invitations, refreshMembersArea } = useTeamPage();
  const loaded = useLazyModule(addMemberDialog, open);
  return (
    loaded && (
      <loaded.AddMemberDialog
        {...{ open, onClose, members, customRoles, callerRole, invitations }}
        teamId={team.id}
        teamName={team.name}
        onUpdated={refreshMembersArea}
      />
    )
  );
}
