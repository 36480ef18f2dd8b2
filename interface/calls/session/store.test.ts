// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import type { JoinTeamCallResponse } from "@shared/teams/calls";
import { expect, it, vi } from "vitest";
import { onCallsDataChanged } from "../../data/data-events";
import { installBridge } from "../../testing/bridge";
import { aCallSession } from "../../testing/calls";
import { createCallSession } from "./store";

type Teams = Bridge["teams"];

function setUp() {
  const answer = aCallSession();
  const teams = {
    startCall: vi.fn<Teams["startCall"]>(async () => answer),
    joinCall: vi.fn<Teams["joinCall"]>(async () => answer),
    leaveCall: vi.fn<Teams["leaveCall"]>(async () => ({ message: "" })),
    endCall: vi.fn<Teams["endCall"]>(async () => ({ message: "" })),
  };
  installBridge({ teams });
  const toasts: string[] = [];
  const show = (variant: string) => (message: unknown) => String(toasts.push(`${variant}: ${message}`));
  const store = createCallSession({ success: show("success"), error: show("error"), info: show("info") });
  return { ...store, ...store.actions, teams, toasts, room: store.reportsFor(answer) };
}

async function inCall() {
  const call = setUp();
  await call.joinActiveCall("team", "call", "standup");
  call.room.onConnected();
  call.toasts.length = 0;
  return call;
}

it("starts a call once for two presses, also in a channel without a name", async () => {
  const { startCall, teams, toasts } = setUp();
  await Promise.all([startCall("team", "standup", " "), startCall("team", "standup", " ")]);
  expect(teams.startCall.mock.calls).toEqual([["team", "standup", { mode: "video" }]]);
  expect(toasts).toEqual(["success: Call started in #channel"]);
});

it("loads the calls again if one is active already, and rejects any other failure to start one", async () => {
  const { startCall, teams, toasts, state } = setUp();
  const heard = vi.fn();
  const stop = onCallsDataChanged(heard);
  teams.startCall.mockRejectedValueOnce({ code: "CALL_ALREADY_ACTIVE", message: "" });
  await startCall("team", "standup", "standup");
  stop();
  expect(heard.mock.calls).toEqual([[{ teamId: "team", channelId: "standup", source: "remote" }]]);

  teams.startCall.mockRejectedValueOnce({ code: "LIVEKIT_NOT_CONFIGURED", message: "No media." });
  await expect(startCall("team", "standup", "standup")).rejects.toBeDefined();
  expect(toasts).toEqual([
    "info: A call is already active in this channel. Use Join call.",
    "error: Voice and video is not available right now.",
  ]);
  expect(state.get()).toMatchObject({ session: null, isConnecting: false });
});

it("shows one toast on leaving a call, even if the requests fail and the room disconnects meanwhile", async () => {
  const { disconnectAsLastParticipant, toggleDeafen, teams, toasts, state, room } = await inCall();
  teams.endCall.mockRejectedValue(new Error("no"));
  teams.leaveCall.mockRejectedValue(new Error("no"));
  toggleDeafen();
  const leaving = disconnectAsLastParticipant();
  room.onDisconnected();
  await leaving;
  expect([teams.leaveCall.mock.calls.length, toasts]).toEqual([1, ["info: You left the call"]]);
  expect(state.get()).toMatchObject({ session: null, isDeafened: false });
});

it("leaves at once although the service is slow, and joins again only after its answer", async () => {
  const { leaveCall, joinActiveCall, teams, state, toasts } = await inCall();
  let answer = (_done: { message: string }) => {};
  teams.leaveCall.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const leaving = leaveCall();
  expect([state.get().session, toasts]).toEqual([null, ["info: You left the call"]]);
  teams.joinCall.mockClear();
  const joining = joinActiveCall("team", "call", "standup");
  await new Promise((resolve) => setTimeout(resolve));
  expect(teams.joinCall).not.toHaveBeenCalled();
  answer({ message: "" });
  await Promise.all([leaving, joining]);
  expect(state.get().session).not.toBeNull();
});

it.each(["during", "after"])("keeps no dead call when the room goes %s a failed end", async (when) => {
  const { endCallForEveryone, teams, state, room } = await inCall();
  teams.endCall.mockRejectedValue(new Error("no"));
  const ending = Promise.all([endCallForEveryone(), endCallForEveryone()]);
  if (when === "after") {
    await ending;
    expect(state.get().session).not.toBeNull();
  }
  room.onDisconnected();
  await ending;
  expect(state.get().session).toBeNull();
  expect(teams.endCall).toHaveBeenCalledOnce();
});

it("says that the user has ended the call, even if its end is noticed before the service's answer", async () => {
  const { endCallForEveryone, exclude, toasts } = await inCall();
  const ending = endCallForEveryone();
  exclude();
  await ending;
  expect(toasts).toEqual(["success: Call ended for everyone"]);
});

it("says that a call couldn't be joined if its room never connected", async () => {
  const { joinActiveCall, teams, toasts, room } = setUp();
  await joinActiveCall("team", "call", "standup");
  room.onDisconnected();
  expect(toasts).toEqual(["success: Joined call in #standup", "error: Could not join call"]);
  expect(teams.leaveCall).not.toHaveBeenCalled();
});

it("ignores the room of an earlier call", async () => {
  const { leaveCall, joinActiveCall, teams, state, room } = await inCall();
  await leaveCall();
  teams.joinCall.mockResolvedValue(aCallSession());
  await joinActiveCall("team", "call", "standup");
  room.onDisconnected();
  expect(state.get().session).not.toBeNull();
});

it("discards an answer that comes after the account has changed", async () => {
  const { joinActiveCall, drop, teams, toasts, state } = setUp();
  let answer = (_session: JoinTeamCallResponse) => {};
  teams.joinCall.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const joining = joinActiveCall("team", "call", "standup");
  drop();
  answer(aCallSession());
  await joining;
  expect([state.get().session, state.get().isConnecting, toasts]).toEqual([null, false, []]);
});
