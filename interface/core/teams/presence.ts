import type { TeamMemberPresence, TeamMemberPresenceStatus } from "@shared/teams/presence";
import { createContext, use } from "react";

export interface TeamPresence {
  presenceByUserId: Readonly<Record<string, TeamMemberPresenceStatus>>;
  activityByUserId: Readonly<Record<string, TeamMemberPresence["activity"]>>;
  /** Channels that at least one online member has open. */
  channelsWithViewers: ReadonlySet<string>;
  /** Returns "offline" for unknown users. */
  getPresence: (userId: string) => TeamMemberPresenceStatus;
  refreshPresence: () => Promise<void>;
}

/** Without a provider, everyone is offline. */
export const TeamPresenceContext = createContext<TeamPresence>({
  presenceByUserId: {},
  activityByUserId: {},
  channelsWithViewers: new Set(),
  getPresence: () => "offline",
  async refreshPresence() {},
});

export const useTeamPresence = (): TeamPresence => use(TeamPresenceContext);
