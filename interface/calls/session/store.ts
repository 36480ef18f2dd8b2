import { extractCode } from "@shared/errors/read-error";
import type { JoinTeamCallResponse, TeamCallMode } from "@shared/teams/calls";
import type { Room } from "livekit-client";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { createStateCell } from "../../base/state-cell";
import { callChannelLabel } from "../../core/calls/channel-label";
import type { CallSessionValue } from "../../core/calls/session";
import { dispatchCallsDataChanged } from "../../data/data-events";
import { watchAccount } from "../../data/write-queue";
import type { useToast } from "../../kit/toasts/toast-provider";
import { removeActiveCallFromTeamCache, upsertActiveCallInTeamCache } from "./active-calls";

export type CallToasts = ReturnType<typeof useToast>["toast"];

/** The events of a media room. Those of an earlier call's room are ignored. */
export interface RoomReports {
  onRoomChange: (room: Room | null) => void;
  onConnected: () => void;
  onDisconnected: () => void;
}

interface HeldCall {
  teamId: string;
  session: JoinTeamCallResponse;
  /** True while the user is ending the call for everyone, so that the disconnect isn't reported as a problem. */
  isEnding: boolean;
  connection: "awaited" | "made" | "lost";
}

type CallState = Pick<CallSessionValue, keyof typeof NO_CALL | "isConnecting" | "participantCount" | "voiceChatOpen">;

const NO_CALL = { session: null, sessionTeamId: null, channelName: "", room: null, isDeafened: false };

const isCallAlreadyActiveError = (failure: unknown) => extractCode(failure) === "CALL_ALREADY_ACTIVE";

/** "local" means that the list of active calls is already up to date. */
function notifyCallChanged({ teamId, session: { call } }: HeldCall, source: "local" | "remote"): void {
  dispatchCallsDataChanged({ teamId, channelId: call.channelId, callId: call.id, source });
}

const unlist = ({ teamId, session }: HeldCall) => removeActiveCallFromTeamCache(teamId, session.call.id);

/** The window's call. It doesn't contain the media room, which reports its events through `reportsFor`. */
export function createCallSession(toast: CallToasts) {
  const state = createStateCell<CallState>({
    ...NO_CALL,
    isConnecting: false,
    participantCount: 0,
    voiceChatOpen: false,
  });
  let held: HeldCall | null = null;
  /** Identifies the latest attempt to start or join a call, while its answer is awaited. */
  let awaited: symbol | null = null;
  /** The request for leaving the last call. Joining waits for it, because it would also end a later stay in that call. */
  let leaving: Promise<unknown> = Promise.resolve();
  let toggleChat: (() => void) | null = null;

  async function connectSession(
    teamId: string,
    label: string,
    request: { send: () => Promise<JoinTeamCallResponse>; message: string; onFailure: (failure: unknown) => void },
  ) {
    if (awaited) {
      return;
    }
    const attempt = Symbol();
    awaited = attempt;
    state.set({ isConnecting: true });
    const outcome = await leaving.then(request.send).then(
      (session) => ({ session }),
      (failure: unknown) => ({ failure }),
    );
    if (awaited !== attempt) {
      return;
    }
    awaited = null;
    if ("failure" in outcome) {
      state.set({ isConnecting: false });
      request.onFailure(outcome.failure);
      return;
    }
    const { session } = outcome;
    held = { teamId, session, isEnding: false, connection: "awaited" };
    state.set({ session, sessionTeamId: teamId, channelName: label, room: null, isConnecting: false });
    upsertActiveCallInTeamCache(teamId, session.call);
    notifyCallChanged(held, "local");
    toast.success(request.message);
  }

  /** Closes the media room. Returns false if the call has already ended. */
  function close(call: HeldCall): boolean {
    if (held !== call) {
      return false;
    }
    held = null;
    state.set(NO_CALL);
    return true;
  }

  function clearSession(call: HeldCall, source: "local" | "remote"): boolean {
    const isClosed = close(call);
    if (isClosed) {
      unlist(call);
      notifyCallChanged(call, source);
    }
    return isClosed;
  }

  /**
   * The media room is closed before the request, so that nobody is heard while the service takes its time. Errors are
   * ignored: the service removes participants whose connection has ended.
   */
  async function leave(send: (teamId: string, callId: string) => Promise<unknown>) {
    const call = held;
    if (call && close(call)) {
      toast.info(t("You left the call"));
      leaving = send(call.teamId, call.session.call.id).catch(() => {});
      await leaving;
      notifyCallChanged(call, "remote");
    }
  }

  const actions = {
    startCall: (teamId: string, channelId: string, label: string, mode: TeamCallMode = "video") =>
      connectSession(teamId, label, {
        send: () => window.teams.startCall(teamId, channelId, { mode }),
        message: `Call started in #${callChannelLabel(label)}`,
        onFailure(failure) {
          if (!isCallAlreadyActiveError(failure)) {
            toast.error(resolveErrorMessage(failure, "Could not start call"));
            throw failure;
          }
          dispatchCallsDataChanged({ teamId, channelId, source: "remote" });
          toast.info(t("A call is already active in this channel. Use Join call."));
        },
      }),

    joinActiveCall: (teamId: string, callId: string, label: string) =>
      connectSession(teamId, label, {
        send: () => window.teams.joinCall(teamId, callId),
        message: `Joined call in #${callChannelLabel(label)}`,
        onFailure(failure) {
          toast.error(resolveErrorMessage(failure, "Could not join call"));
          throw failure;
        },
      }),

    leaveCall: () => leave((teamId, callId) => window.teams.leaveCall(teamId, callId)),

    disconnectAsLastParticipant() {
      const isSameAccount = watchAccount();
      if (held) {
        unlist(held);
      }
      return leave(async (teamId, callId) => {
        const isEnded = await window.teams.endCall(teamId, callId).catch(() => false);
        if (!isEnded && isSameAccount()) {
          await window.teams.leaveCall(teamId, callId);
        }
      });
    },

    async endCallForEveryone() {
      const call = held;
      if (!call || call.isEnding) {
        return;
      }
      call.isEnding = true;
      try {
        await window.teams.endCall(call.teamId, call.session.call.id);
      } catch (failure) {
        if (held === call) {
          call.isEnding = false;
          toast.error(resolveErrorMessage(failure, "Could not end call"));
          if (call.connection === "lost") {
            clearSession(call, "remote");
          }
        }
        return;
      }
      if (clearSession(call, "local")) {
        toast.success(t("Call ended for everyone"));
      }
    },

    toggleDeafen: () => state.set({ isDeafened: !state.get().isDeafened }),
    setParticipantCount: (participantCount: number) => state.set({ participantCount }),
    toggleVoiceChat: () => toggleChat?.(),
    registerVoiceChat(toggle: (() => void) | null, isOpen: boolean) {
      toggleChat = toggle;
      state.set({ voiceChatOpen: isOpen });
    },
  };

  /** While the user is ending the call for everyone, the answer to that decides what is shown. */
  function lose(call: HeldCall): boolean {
    call.connection = "lost";
    return !call.isEnding && clearSession(call, "remote");
  }

  function onUnexpectedDisconnect(call: HeldCall) {
    const wasConnected = call.connection !== "awaited";
    if (!lose(call)) {
      return;
    }
    if (wasConnected) {
      toast.info(t("You left the call"));
    } else {
      toast.error(t("Could not join call"));
    }
  }

  function reportsFor(session: JoinTeamCallResponse): RoomReports {
    const ifHeld = (report: (call: HeldCall) => void) => held?.session === session && report(held);
    return {
      onRoomChange: (room) => ifHeld(() => state.set({ room })),
      onConnected: () =>
        ifHeld((call) => {
          call.connection = "made";
        }),
      onDisconnected: () => ifHeld(onUnexpectedDisconnect),
    };
  }

  /** Leaves the call without a request, because it has ended or the user may no longer take part in it. */
  function exclude() {
    if (held && lose(held)) {
      toast.info(t("You left the call"));
    }
  }

  /** Drops the call, or an attempt to start or join one, without any request or message. */
  function drop() {
    held = awaited = null;
    state.set({ ...NO_CALL, isConnecting: false });
  }

  return { state, actions, reportsFor, exclude, drop };
}
