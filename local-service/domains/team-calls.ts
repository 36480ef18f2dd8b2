import type { teamsApi } from "@shared/api/teams";
import { canEndTeamCall, isCallActive } from "@shared/teams/calls";
import { nameOf } from "../accounts";
import { MEDIA_PATH, OWN_ORIGIN } from "../addresses";
import { refuse } from "../refusal";
import type { Caller, Handlers } from "../routes";
import type { Service } from "../state";
import { type CallRow, endCall, markLeft } from "./call-seats";
import { notify } from "./notifications";
import { channelFor, may, permissionsIn } from "./team-channels";
import { roleIn } from "./team-people";
import { calls, channels } from "./team-records";

const callsOf = ({ service, team }: Caller) =>
  calls
    .all(service)
    .filter((row) => row.team === team?.id)
    .map(({ record }) => record);

function isInSight(caller: Caller, channelId: string): boolean {
  const channel = channels.find(caller.service, channelId)?.record;
  return channel !== undefined && may(caller, channel, "viewChannel");
}

const callFor = (call: Caller & { path: { callId: string } }) => calls.reach(call, undefined, call.path.callId);

function activeCallFor(call: Parameters<typeof callFor>[0]) {
  const row = callFor(call);
  return isCallActive(row.record) ? row : refuse(409, "CALL_ENDED");
}

function requireMedia({ media }: Service): void {
  if (media.mode === "off") {
    refuse(409, "LIVEKIT_NOT_CONFIGURED");
  }
}

const rosterEntry = (service: Service, userId: string) => ({
  userId,
  displayName: nameOf(service, userId),
  joinedAt: new Date().toISOString(),
});

function enterRoster(service: Service, row: CallRow, userIds: readonly string[]): void {
  const { participants } = row.record;
  const newcomers = userIds.filter((id) => !participants.some(({ userId, leftAt }) => userId === id && !leftAt));
  calls.change(service, row, { participants: [...participants, ...newcomers.map((id) => rosterEntry(service, id))] });
}

const admit = ({ service, user }: Caller, call: CallRow["record"]) => ({
  call,
  participants: call.participants,
  livekit: {
    url: OWN_ORIGIN + MEDIA_PATH,
    roomName: call.id,
    token: service.media.admit(call.id, user.id, nameOf(service, user.id)),
    canPublish: true,
    canPublishData: true,
  },
});

export function addSilentSeats(service: Service, callId: string, userIds: readonly string[]): void {
  enterRoster(service, calls.find(service, callId) ?? refuse(404, "CALL_NOT_FOUND"), userIds);
  for (const userId of userIds) {
    service.media.seatSilently(callId, userId, nameOf(service, userId));
  }
}

type CallOperation = "startCall" | "listActiveCalls" | "getCall" | "joinCall" | "leaveCall" | "endCall";

export const callHandlers: Pick<Handlers<typeof teamsApi>, CallOperation> = {
  startCall(call) {
    const { service, user, team, body } = call;
    const channel = channelFor(call, "connectVoice");
    const { id: channelId, teamId } = channel;
    if (callsOf(call).some((other) => other.channelId === channelId && isCallActive(other))) {
      return refuse(409, "CALL_ALREADY_ACTIVE");
    }
    requireMedia(service);
    const starter = rosterEntry(service, user.id);
    const started = calls.insert(
      service,
      { owner: user.id, team: teamId },
      {
        channelId,
        status: "active",
        mode: body.mode,
        startedByUserId: user.id,
        startedAt: starter.joinedAt,
        participants: [starter],
      },
    );
    const mayConnect = (userId: string) => permissionsIn(service, channel, userId).has("connectVoice");
    notify(
      service,
      {
        to: service
          .membersOf(teamId)
          .map(({ userId }) => userId)
          .filter(mayConnect),
        by: user.id,
      },
      {
        type: "call_started",
        title: `${starter.displayName} started a call in #${channel.name}`,
        body: team?.name ?? "",
        metadata: { teamId, teamName: team?.name, channelId, callId: started.id },
      },
    );
    return admit(call, started);
  },

  listActiveCalls: (call) => ({
    calls: callsOf(call).filter(
      (one) =>
        isCallActive(one) &&
        one.channelId === (call.query.channelId ?? one.channelId) &&
        isInSight(call, one.channelId),
    ),
  }),

  getCall(call) {
    const { record } = callFor(call);
    return { call: record, participants: record.participants };
  },

  joinCall(call) {
    const row = activeCallFor(call);
    channelFor({ ...call, path: { channelId: row.record.channelId } }, "connectVoice");
    requireMedia(call.service);
    enterRoster(call.service, row, [call.user.id]);
    return admit(call, row.record);
  },

  leaveCall(call) {
    markLeft(call.service, activeCallFor(call).record.id, call.user.id);
    return { message: "You left the call" };
  },

  endCall(call) {
    const { service, user, path } = call;
    const row = activeCallFor(call);
    if (!canEndTeamCall(roleIn(service, path.teamId, user.id) ?? "guest", row.record, user.id)) {
      return refuse(403, "INSUFFICIENT_ROLE");
    }
    endCall(service, row);
    return { message: "Call ended" };
  },
};
