import { z } from "zod";
import { dateTime, id } from "../common/fields";
import { hasMinTeamRole, type TeamRole } from "./roles";

export const teamCallStatusSchema = z.enum(["active", "ended"]);
export const teamCallModeSchema = z.enum(["voice", "video"]);
export type TeamCallMode = z.infer<typeof teamCallModeSchema>;

export const teamCallSchema = z.object({
  id,
  teamId: id,
  channelId: id,
  status: teamCallStatusSchema,
  mode: teamCallModeSchema,
  startedByUserId: id,
  startedAt: dateTime,
  endedAt: dateTime.nullable(),
});
export type TeamCall = z.infer<typeof teamCallSchema>;

export const teamCallParticipantSchema = z.object({
  userId: id,
  displayName: z.string(),
  joinedAt: dateTime,
  /** Missing or null while the participant is in the call. */
  leftAt: dateTime.nullish(),
});
export type TeamCallParticipant = z.infer<typeof teamCallParticipantSchema>;

/** The data for connecting to the call's audio and video. */
export const callJoinPayloadSchema = z.object({
  url: z.string(),
  roomName: z.string(),
  token: z.string(),
  canPublish: z.boolean(),
  canPublishData: z.boolean(),
});
export type CallJoinPayload = z.infer<typeof callJoinPayloadSchema>;

export const startTeamCallRequestSchema = z.object({ mode: teamCallModeSchema });
export const activeTeamCallsQuerySchema = z.object({ channelId: id.optional() });

const participants = z.array(teamCallParticipantSchema);

export const joinTeamCallResponseSchema = z.object({
  call: teamCallSchema,
  livekit: callJoinPayloadSchema,
  participants: participants.optional(),
});
export type JoinTeamCallResponse = z.infer<typeof joinTeamCallResponseSchema>;

export const activeTeamCallsResponseSchema = z.object({ calls: z.array(teamCallSchema) });
export const teamCallDetailResponseSchema = z.object({ call: teamCallSchema, participants });

export const isCallActive = (call: TeamCall): boolean => call.status === "active" && call.endedAt === null;

/** A call can be ended by its starter and by members who can manage the team. */
export const canEndTeamCall = (role: TeamRole, call: TeamCall, userId: string): boolean =>
  call.startedByUserId === userId || hasMinTeamRole(role, "manager");
