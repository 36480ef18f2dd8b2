/*
 * Builds an active voice call started by `maja`, and the response to joining it, which adds the
 * media room's details and publishing rights. `fields` changes the call in either case.
 */
import type { JoinTeamCallResponse, TeamCall } from "@shared/teams/calls";
import { maja } from "./bridge";

export const aCall = (fields: Partial<TeamCall> = {}): TeamCall => ({
  id: "call",
  teamId: "team",
  channelId: "standup",
  status: "active",
  mode: "voice",
  startedByUserId: maja.id,
  startedAt: "2026-03-12T09:00:00.000Z",
  endedAt: null,
  ...fields,
});

export const aCallSession = (fields: Partial<TeamCall> = {}): JoinTeamCallResponse => ({
  call: aCall(fields),
  livekit: { url: "ws://localhost:1/media", roomName: "room", token: "token", canPublish: true, canPublishData: true },
});
