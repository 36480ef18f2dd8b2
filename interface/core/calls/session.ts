import { teamDetailHref } from "@shared/links/routes";
import type { JoinTeamCallResponse, TeamCallMode } from "@shared/teams/calls";
import { use } from "react";
import { useLocation } from "react-router";
import { provided } from "../../base/provided";

interface CallSessionValue {
  session: JoinTeamCallResponse | null;
  sessionTeamId: string | null;
  channelName: string;
  isConnecting: boolean;
  participantCount: number;
  setParticipantCount: (count: number) => void;
  voiceChatOpen: boolean;
  toggleVoiceChat: () => void;
  isDeafened: boolean;
  toggleDeafen: () => void;
  startCall: (teamId: string, channelId: string, label: string, mode?: TeamCallMode) => Promise<void>;
  joinActiveCall: (teamId: string, callId: string, label: string) => Promise<void>;
  leaveCall: () => Promise<void>;
  disconnectAsLastParticipant: () => Promise<void>;
  endCallForEveryone: () => Promise<void>;
  onUnexpectedDisconnect: () => void;
}

export const [CallSessionContext, useCallSession] = provided<CallSessionValue>("useCallSession", "CallSessionProvider");

/** The way back to the running call. */
export function useCallReturnHref(): string | null {
  const { session, sessionTeamId } = use(CallSessionContext) ?? {};
  return session && sessionTeamId
    ? teamDetailHref(sessionTeamId, { tab: "voice", channel: session.call.channelId })
    : null;
}

export function useIsViewingCall(): boolean {
  const teamId = use(CallSessionContext)?.sessionTeamId;
  const { pathname, search } = useLocation();
  return !!teamId && pathname === teamDetailHref(teamId) && new URLSearchParams(search).get("tab") === "voice";
}
