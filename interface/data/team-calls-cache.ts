import type { TeamCall } from "@shared/teams/calls";
import { createAccountCache, registerTeamCache } from "./client-caches";

/** Each team's active calls, the most recently started first. */
export const teamCallsCache = createAccountCache<TeamCall[]>();
registerTeamCache(teamCallsCache.invalidate);

/** For a call that this client started or joined. A channel has one call at a time. */
export function upsertActiveCallInTeamCache(teamId: string, call: TeamCall): void {
  const others = (teamCallsCache.get(teamId)?.value ?? []).filter(
    ({ id, channelId }) => id !== call.id && channelId !== call.channelId,
  );
  teamCallsCache.set(teamId, [call, ...others]);
}

/** For a call that ended. A list without it keeps its age. */
export function removeActiveCallFromTeamCache(teamId: string, callId: string, _channelId?: string): void {
  const calls = teamCallsCache.get(teamId)?.value ?? [];
  const others = calls.filter(({ id }) => id !== callId);
  if (others.length < calls.length) {
    teamCallsCache.set(teamId, others);
  }
}
