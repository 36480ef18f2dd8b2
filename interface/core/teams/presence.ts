import type { TeamMemberPresence, TeamMemberPresenceStatus } from "@shared/teams/presence";
import { createContext, use } from "react";

export interface TeamPresence {
  presenceByUserId: Readonly<Record<string, TeamMemberPresenceStatus>>;
  activityByUserId: Readonly<Record<string, TeamMemberPresence["activity"]>>;
  /** The channels that somebody who is online has open. */
  channelsWithViewers: ReadonlySet<string>;
  /** "offline" for a user without an entry. */
  getPresence: (userId: string) => TeamMemberPresenceStatus;
  refreshPresence: () => Promise<void>;
}

/** Without a provider everybody is offline. */
export const TeamPresenceContext = createContext<TeamPresence>({
  presenceByUserId: {},
  activityByUserId: {},
  channelsWithViewers: new Set(),
  getPresence: () => "offline",
  async refreshPresence() {},
});

export const useTeamPresence = (): TeamPresence => use(TeamPresenceContext);
