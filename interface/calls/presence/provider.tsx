import type { TeamMemberPresence } from "@shared/teams/presence";
import { type ReactNode, use, useMemo } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTeamPage } from "../../core/teams/page-context";
import { type TeamPresence, TeamPresenceContext } from "../../core/teams/presence";
import { onTeamPresenceDataChanged } from "../../data/data-events";
import { useDocumentPolling } from "../../data/polling";
import { createResource, useResource } from "../../data/resource";
import { SyncContext } from "../../data/sync-provider";
import { useTeamPresenceActivitySync } from "./heartbeat";

const PRESENCE_POLL_MS = 60_000;
/** The pause between two reads, because in a large team the presence changes all the time. */
const PRESENCE_REST_MS = 3000;
const NOBODY: readonly TeamMemberPresence[] = [];

const teamPresence = createResource({
  keyOf: (teamId: string) => teamId,
  teamOf: (teamId) => teamId,
  initial: NOBODY,
  read: async (teamId) => (await window.teams.listTeamPresence(teamId)).members,
  restMs: PRESENCE_REST_MS,
  changedBy: onTeamPresenceDataChanged,
  concerns: ({ teamId }, key) => !teamId || teamId === key,
});

const collectChannelsWithViewers = (members: readonly TeamMemberPresence[]) =>
  new Set(
    members.flatMap(({ status, activity }) =>
      status === "online" && activity?.kind === "viewing_channel" ? (activity.channelId ?? []) : [],
    ),
  );

/** Loads who is online in the team, and sends the user's own heartbeat. Needs a `TeamCallProvider` around it. */
export function TeamPresenceProvider({ children }: { children: ReactNode }) {
  const { team, activeTab } = useTeamPage();
  const { data: members, refresh } = useResource(teamPresence, team.id);
  const { user } = useAuth();
  const onlineSelfId = use(SyncContext)?.connected ? user?.id : undefined;

  const presence = useMemo<TeamPresence>(() => {
    const presenceByUserId = Object.fromEntries(members.map(({ userId, status }) => [userId, status]));
    if (onlineSelfId) {
      presenceByUserId[onlineSelfId] = "online";
    }
    return {
      presenceByUserId,
      activityByUserId: Object.fromEntries(members.map(({ userId, activity }) => [userId, activity])),
      channelsWithViewers: collectChannelsWithViewers(members),
      getPresence: (userId) => presenceByUserId[userId] ?? "offline",
      refreshPresence: () => refresh({ force: true, quiet: true }),
    };
  }, [members, onlineSelfId, refresh]);

  useDocumentPolling(presence.refreshPresence, PRESENCE_POLL_MS);
  useTeamPresenceActivitySync({ teamId: team.id, activeTab });
  return <TeamPresenceContext value={presence}>{children}</TeamPresenceContext>;
}
