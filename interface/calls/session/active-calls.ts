import { isCallActive, type TeamCall } from "@shared/teams/calls";
import { onCallsDataChanged } from "../../data/data-events";
import { createResource } from "../../data/resource";

const NO_CALLS: readonly TeamCall[] = [];

/** The active calls of each team, starting with the latest. */
export const teamActiveCalls = createResource({
  keyOf: (teamId: string) => teamId,
  teamOf: (teamId) => teamId,
  initial: NO_CALLS,
  read: async (teamId) => (await window.teams.listActiveCalls(teamId)).calls.filter(isCallActive),
  changedBy: onCallsDataChanged,
  concerns: ({ teamId, source }, key) => source !== "local" && (!teamId || teamId === key),
});

/** A call's own record, with everybody who has taken part. */
export const callDetails = createResource({
  keyOf: (call: TeamCall) => call.id,
  teamOf: (call) => call.teamId,
  initial: null,
  read: ({ teamId, id }) => window.teams.getCall(teamId, id),
  changedBy: onCallsDataChanged,
  concerns: ({ teamId }, call) => !teamId || teamId === call.teamId,
});

/** Adds a call that this client has started or joined. It replaces the channel's previous call. */
export const upsertActiveCallInTeamCache = (teamId: string, call: TeamCall): void =>
  teamActiveCalls.commit(
    (calls) => [call, ...calls.filter(({ id, channelId }) => id !== call.id && channelId !== call.channelId)],
    teamId,
  );

export const removeActiveCallFromTeamCache = (teamId: string, callId: string): void =>
  teamActiveCalls.commit((calls) => calls.filter(({ id }) => id !== callId), teamId);
