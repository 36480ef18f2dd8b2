import { z } from "zod";
import { dateTime, id, text } from "../common/fields";

export const teamMemberPresenceStatusSchema = z.enum(["online", "away", "offline"]);
export type TeamMemberPresenceStatus = z.infer<typeof teamMemberPresenceStatusSchema>;

export const teamMemberPresenceActivityKindSchema = z.enum([
  "role",
  "voice",
  "editing_task",
  "viewing_channel",
  "idle",
]);

export const teamMemberPresenceActivitySchema = z.object({
  kind: teamMemberPresenceActivityKindSchema,
  label: text(0, 80),
  channelId: id.optional(),
});

export const teamMemberPresenceSchema = z.object({
  userId: id,
  status: teamMemberPresenceStatusSchema,
  lastSeenAt: dateTime.optional(),
  activity: teamMemberPresenceActivitySchema.nullish(),
});
export type TeamMemberPresence = z.infer<typeof teamMemberPresenceSchema>;

export const teamMemberPresenceListResponseSchema = z.object({ members: z.array(teamMemberPresenceSchema) });

export const presenceHeartbeatActivitySchema = z.object({
  kind: teamMemberPresenceActivityKindSchema,
  teamId: id,
  channelId: id.optional(),
  taskId: id.optional(),
});

export const presenceHeartbeatRequestSchema = z.object({
  status: teamMemberPresenceStatusSchema.optional(),
  activity: presenceHeartbeatActivitySchema.optional(),
});

export const channelTypingSignalRequestSchema = z.object({ isTyping: z.boolean() });

export const channelTypingSchema = z.object({
  teamId: id,
  channelId: id,
  userId: id,
  userName: z.string().optional(),
  isTyping: z.boolean(),
  occurredAt: dateTime,
});
