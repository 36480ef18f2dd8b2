import { z } from "zod";
import { count, dateTime, id } from "../common/fields";

export const teamSprintStatusSchema = z.enum(["on_track", "at_risk", "overdue"]);

export const teamSprintSchema = z.object({
  id,
  completedTaskCount: count,
  totalTaskCount: count,
  status: teamSprintStatusSchema,
  endsAt: dateTime,
});

/** A team has at most one sprint at a time. */
export const teamSprintResponseSchema = z.object({ sprint: teamSprintSchema.nullable() });

export const createTeamSprintRequestSchema = z
  .object({ startsAt: dateTime, endsAt: dateTime })
  .refine(({ startsAt, endsAt }) => Date.parse(endsAt) > Date.parse(startsAt), {
    path: ["endsAt"],
    error: "Sprint end must be after start",
  });

export const updateTeamSprintRequestSchema = z.object({ endsAt: dateTime });
