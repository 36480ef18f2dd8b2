import { isRecent } from "@shared/common/is-recent";
import type { presenceHeartbeatActivitySchema } from "@shared/teams/presence";
import { useEffect, useEffectEvent } from "react";
import { useSearchParams } from "react-router";
import type { z } from "zod";
import { useTeamCall } from "../../core/calls/team-call";
import type { TeamDetailTab } from "../../core/teams/tabs";
import { isPersistedTaskId } from "../../tasks/store/task-ids";

const DEDUPE_WINDOW_MS = 10_000;
const HEARTBEAT_DEBOUNCE_MS = 500;
const HEARTBEAT_INTERVAL_MS = 45_000;

type Activity = z.infer<typeof presenceHeartbeatActivitySchema>;

interface Whereabouts {
  teamId: string;
  activeTab: TeamDetailTab;
  channelId: string | null;
  taskId: string | null;
  isInCall: boolean;
}

function buildPresenceHeartbeatActivity({ teamId, activeTab, channelId, taskId, isInCall }: Whereabouts): Activity {
  if (isInCall) {
    return { kind: "voice", teamId, ...(channelId && { channelId }) };
  }
  if (activeTab === "messages" && channelId) {
    return { kind: "viewing_channel", teamId, channelId };
  }
  return activeTab === "work" && taskId ? { kind: "editing_task", teamId, taskId } : { kind: "idle", teamId };
}

const lastSentByTeam = new Map<string, { text: string; at: number }>();

async function sendHeartbeat(activity: Activity, { force }: { force: boolean }): Promise<void> {
  const text = JSON.stringify(activity);
  const last = lastSentByTeam.get(activity.teamId);
  if (!force && last?.text === text && isRecent(last.at, DEDUPE_WINDOW_MS)) {
    return;
  }
  lastSentByTeam.set(activity.teamId, { text, at: Date.now() });
  try {
    await window.teams.sendPresenceHeartbeat({ status: "online", activity });
  } catch {
    // If it fails, the next heartbeat makes up for it.
  }
}

/** Tells the service that the user is online and what they are doing in this team. */
export function useTeamPresenceActivitySync({ teamId, activeTab }: Pick<Whereabouts, "teamId" | "activeTab">): void {
  const [query] = useSearchParams();
  const { isInCall } = useTeamCall();
  const channelId = query.get("channel");
  // Leave out tasks that are still being created: the service doesn't know their ids.
  const taskId = isPersistedTaskId(query.get("task") ?? "") ? query.get("task") : null;

  useEffect(() => {
    const activity = buildPresenceHeartbeatActivity({ teamId, activeTab, channelId, taskId, isInCall });
    const timer = setTimeout(sendHeartbeat, HEARTBEAT_DEBOUNCE_MS, activity, { force: false });
    return () => clearTimeout(timer);
  }, [teamId, activeTab, channelId, taskId, isInCall]);

  const beat = useEffectEvent((team: string) =>
    sendHeartbeat(buildPresenceHeartbeatActivity({ teamId: team, activeTab, channelId, taskId, isInCall }), {
      force: true,
    }),
  );
  useEffect(() => {
    const ticker = setInterval(() => beat(teamId), HEARTBEAT_INTERVAL_MS);
    return () => clearInterval(ticker);
  }, [teamId]);
}
