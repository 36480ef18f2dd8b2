import { z } from "zod";
import { dateTime, id, text } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { teamMemberUserSchema } from "./members";

const message = text(0, 500).nullable();

export const teamJoinRequestSchema = z.object({
  id,
  teamId: id,
  userId: id,
  ...teamMemberUserSchema.omit({ id: true }).shape,
  message,
  createdAt: dateTime,
});
export type TeamJoinRequest = z.infer<typeof teamJoinRequestSchema>;

export const teamJoinRequestListResponseSchema = z.object({ requests: z.array(teamJoinRequestSchema) });

export const joinTeamRequestSchema = z.object({ lifeContext: lifeContextSchema, message: message.optional() });

/** The answer if the team has to approve the request. Otherwise the answer is the team. */
export const teamJoinRequestedResponseSchema = z.object({
  status: z.literal("requested"),
  request: teamJoinRequestSchema,
});
