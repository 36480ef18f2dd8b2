import type { TeamCallMode } from "@shared/teams/calls";
import type { TeamRole } from "@shared/teams/roles";
import { type ReactNode, useMemo } from "react";
import { useAuth } from "../../auth/auth-context";
import { provided } from "../../base/provided";
import { useTeamPage } from "../teams/page-context";
import { type CallSessionValue, useCallSession } from "./session";

type WindowOnly = "sessionTeamId" | "room" | "isDeafened" | "toggleDeafen" | "startCall" | "joinActiveCall";

/** The current call for the pages of one team. `session` and its details are empty if the call is in another team. */
interface TeamCallValue extends Omit<CallSessionValue, WindowOnly> {
  teamId: string;
  callerRole: TeamRole;
  userId: string | undefined;
  /** True during a call of any team. */
  isInCall: boolean;
  startCall: (channelId: string, channelName: string, mode?: TeamCallMode) => Promise<void>;
  joinActiveCall: (callId: string, channelName: string) => Promise<void>;
}

export const [TeamCallContext, useTeamCall] = provided<TeamCallValue>("useTeamCall", "TeamCallProvider");

const NOT_OWNED = { session: null, channelName: "", isMediaRoomReady: false, voiceChatOpen: false };

export function TeamCallProvider({ children }: { children: ReactNode }) {
  const { team, callerRole } = useTeamPage();
  const teamId = team.id;
  const userId = useAuth().user?.id;
  const call = useCallSession();
  const value = useMemo<TeamCallValue>(
    () => ({
      ...call,
      ...(call.sessionTeamId !== teamId && NOT_OWNED),
      teamId,
      callerRole,
      userId,
      isInCall: call.session !== null,
      startCall: (...request) => call.startCall(teamId, ...request),
      joinActiveCall: (...request) => call.joinActiveCall(teamId, ...request),
    }),
    [call, teamId, callerRole, userId],
  );
  return <TeamCallContext value={value}>{children}</TeamCallContext>;
}
