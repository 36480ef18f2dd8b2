import type { teamsApi } from "@shared/api/teams";
import { canEndTeamCall, isCallActive } from "@shared/teams/calls";
import { refuse } from "../refusal";
import type { Caller, Handlers } from "../routes";
import { channelFor } from "./team-channels";
import { roleIn } from "./team-people";
import { calls } from "./team-records";

const callsOf = ({ service, team }: Caller) =>
  calls
    .all(service)
    .filter((row) => row.team === team?.id)
    .map(({ record }) => record);

const callFor = (call: Caller & { path: { callId: string } }) => calls.reach(call, undefined, call.path.callId);

function activeCallFor(call: Parameters<typeof callFor>[0]) {
  const row = callFor(call);
  return isCallActive(row.record) ? row : refuse(409, "CALL_ENDED");
}

type CallOperation = "startCall" | "listActiveCalls" | "getCall" | "joinCall" | "leaveCall" | "endCall";

/** There is no media server here, so no call can be started or entered. */
export const callHandlers: Pick<Handlers<typeof teamsApi>, CallOperation> = {
  startCall(call) {
    const { id } = channelFor(call, "connectVoice");
    const isTaken = callsOf(call).some((other) => other.channelId === id && isCallActive(other));
    return refuse(409, isTaken ? "CALL_ALREADY_ACTIVE" : "LIVEKIT_NOT_CONFIGURED");
  },

  listActiveCalls: (call) => ({
    calls: callsOf(call).filter(
      (one) => isCallActive(one) && (!call.query.channelId || one.channelId === call.query.channelId),
    ),
  }),

  getCall(call) {
    const { record } = callFor(call);
    return { call: record, participants: record.participants };
  },

  joinCall(call) {
    activeCallFor(call);
    return refuse(409, "LIVEKIT_NOT_CONFIGURED");
  },

  leaveCall(call) {
    const row = activeCallFor(call);
    const leftAt = new Date().toISOString();
    const participants = row.record.participants.map((one) =>
      one.userId === call.user.id && !one.leftAt ? { ...one, leftAt } : one,
    );
    calls.change(call.service, row, { participants });
    return { message: "You left the call" };
  },

  endCall(call) {
    const { service, user, path } = call;
    const row = activeCallFor(call);
    if (!canEndTeamCall(roleIn(service, path.teamId, user.id) ?? "guest", row.record, user.id)) {
      return refuse(403, "INSUFFICIENT_ROLE");
    }
    calls.change(service, row, { status: "ended", endedAt: new Date().toISOString() });
    return { message: "Call ended" };
  },
};
