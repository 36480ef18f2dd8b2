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
  /** True while starting or joining a call. */
  isConnecting: boolean;
  room: Room | null;
  isMediaRoomReady: boolean;
  /** The number of participants in the call panel, or 0 while the panel isn't shown. */
  participantCount: number;
  setParticipantCount: (count: number) => void;
  voiceChatOpen: boolean;
  toggleVoiceChat: () => void;
  /** Lets the button in the window bar open and close the chat beside the call. */
  registerVoiceChat: (toggle: (() => void) | null, isOpen: boolean) => void;
  isDeafened: boolean;
  toggleDeafen: () => void;
  /** Shows an error to the user and also rejects. So does `joinActiveCall`. */
  startCall: (teamId: string, channelId: string, label: string, mode?: TeamCallMode) => Promise<void>;
  joinActiveCall: (teamId: string, callId: string, label: string) => Promise<void>;
  leaveCall: () => Promise<void>;
  disconnectAsLastParticipant: () => Promise<void>;
  endCallForEveryone: () => Promise<void>;
}

export const [CallSessionContext, useCallSession] = provided<CallSessionValue>("useCallSession", "CallSessionProvider");

/** The address of the running call, or null. */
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
