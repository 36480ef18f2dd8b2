import { isCallActive } from "@shared/teams/calls";
import { refuse } from "../refusal";
import type { Service } from "../state";
import { calls, channels } from "./team-records";

export type CallRow = NonNullable<ReturnType<typeof calls.find>>;

export function endCall(service: Service, row: CallRow): void {
  const endedAt = new Date().toISOString();
  const participants = row.record.participants.map((one) => ({ ...one, leftAt: one.leftAt ?? endedAt }));
  calls.change(service, row, { status: "ended", endedAt, participants });
  service.media.closeRoom(row.record.id);
}

/** Marks a participant as gone. When the last one has left, the call ends. */
export function markLeft(service: Service, callId: string, userId: string): void {
  const row = calls.find(service, callId) ?? refuse(404, "CALL_NOT_FOUND");
  const leftAt = new Date().toISOString();
  const participants = row.record.participants.map((one) =>
    one.userId === userId && !one.leftAt ? { ...one, leftAt } : one,
  );
  if (participants.every((one) => one.leftAt)) {
    endCall(service, row);
  } else {
    calls.change(service, row, { participants });
    service.media.dismiss(callId, userId);
  }
}

const activeCalls = (service: Service) => calls.all(service).filter(({ record }) => isCallActive(record));

/** Ends the calls that were running when the service stopped, because their rooms no longer exist. */
export function endCallsOfEarlierRun(service: Service): void {
  for (const row of activeCalls(service)) {
    endCall(service, row);
  }
}

/** Removes participants who no longer belong to the call's team, and all if the team or the channel was deleted. */
export function freeLostSeats(service: Service): void {
  for (const row of activeCalls(service)) {
    const { id, channelId, teamId, participants } = row.record;
    const hasRoom = channels.find(service, channelId) !== undefined;
    const people = new Set(hasRoom ? service.membersOf(teamId).map(({ userId }) => userId) : []);
    for (const { userId } of participants.filter(({ userId, leftAt }) => !leftAt && !people.has(userId))) {
      markLeft(service, id, userId);
    }
  }
}
