import { teamDetailHref } from "@shared/links/routes";
import type { JoinTeamCallResponse, TeamCallMode } from "@shared/teams/calls";
import type { Room } from "livekit-client";
import { use } from "react";
import { useLocation } from "react-router";
import { provided } from "../../base/provided";

export interface CallSessionValue {
  session: JoinTeamCallResponse | null;
  sessionTeamId: string | null;
  channelName: string;
  /** A start or a join has been asked for and is not answered yet. */
  isConnecting: boolean;
  room: Room | null;
  isMediaRoomReady: boolean;
  /** As the call panel counts them; 0 while it is not shown. */
  participantCount: number;
  setParticipantCount: (count: number) => void;
  voiceChatOpen: boolean;
  toggleVoiceChat: () => void;
  /** Lets the window bar open and close the chat, which the voice tab owns. */
  registerVoiceChat: (toggle: (() => void) | null, isOpen: boolean) => void;
  isDeafened: boolean;
  toggleDeafen: () => void;
  /** Like `joinActiveCall`, it tells the user of a failure and then rejects. */
  startCall: (teamId: string, channelId: string, label: string, mode?: TeamCallMode) => Promise<void>;
  joinActiveCall: (teamId: string, callId: string, label: string) => Promise<void>;
  leaveCall: () => Promise<void>;
  disconnectAsLastParticipant: () => Promise<void>;
  endCallForEveryone: () => Promise<void>;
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
