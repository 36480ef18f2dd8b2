import type { Channel } from "@shared/teams/channels";
import { watchAccount } from "../../../data/write-queue";
import { teamInvitations } from "./invitations";
import { teamChannels, teamMembers, teamRoles } from "./sections";
import { teamCore } from "./team";

/** Functions for changing a team's data. They never reject, because the page shows errors. */
export interface TeamOperations {
  /** Also updates the sidebar. The change has to tolerate a list that already contains it. */
  patchChannels: (change: (channels: readonly Channel[]) => readonly Channel[]) => void;
  /** Asks the service even if the list is fresh. */
  resyncChannels: () => Promise<void>;
  resyncRoles: () => Promise<void>;
  /** Reloads the team with the user's role, its members, and whatever else the members tab shows. */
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
