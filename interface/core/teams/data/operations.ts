import type { Channel } from "@shared/teams/channels";
import { watchAccount } from "../../../data/write-queue";
import { teamInvitations } from "./invitations";
import { teamChannels, teamMembers, teamRoles } from "./sections";
import { teamCore } from "./team";

/** How a screen changes a team's data. A load that fails is told by the page, so none of them rejects. */
export interface TeamOperations {
  /** Reaches the sidebar too. The change must be safe to apply twice: it is also laid over a read under way. */
  patchChannels: (change: (channels: readonly Channel[]) => readonly Channel[]) => void;
  /** Asks the service, however fresh the list is. */
  resyncChannels: () => Promise<void>;
  resyncRoles: () => Promise<void>;
  /** The team with the user's role, its members, and the invitations and the parent's members where they are shown. */
  refreshMembersArea: () => void;
}

export function teamOperations(teamId: string): TeamOperations {
  const isSameAccount = watchAccount();
  async function resync(section: typeof teamChannels | typeof teamRoles) {
    if (isSameAccount()) {
      await section.load(teamId, { force: true }).catch(() => {});
    }
  }
  return {
    patchChannels: (change) => void (isSameAccount() && teamChannels.commit(change, teamId)),
    resyncChannels: () => resync(teamChannels),
    resyncRoles: () => resync(teamRoles),
    refreshMembersArea() {
      const parentTeamId = teamCore.peek(teamId)?.team?.parentTeamId;
      teamCore.outdate(teamId);
      teamMembers.outdate((id) => id === teamId || id === parentTeamId);
      teamInvitations.outdate(teamId);
    },
  };
}
