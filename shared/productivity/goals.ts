/*
 * Describes goals with their milestones, and the requests that create, change and list them.
 * `changeable` holds the fields that both kinds of request share: creating makes them optional and
 * then tightens a few, while updating leaves them all optional. The variants for teams add checks
 * on sharing.
 */
import { z } from "zod";
import { color, dateTime, id, position } from "../common/fields";
import {
  refineTeamSharingRequest,
  refineTeamSharingUpdate,
  sharingFields,
  teamSharingRequestFieldsSchema,
} from "../common/sharing";
import { itemText, listedItem } from "./owned-items";

export const goalStatusSchema = z.enum(["active", "completed", "archived"]);
export type GoalStatus = z.infer<typeof goalStatusSchema>;

export const goalMilestoneSchema = z.object({ id, title: z.string(), done: z.boolean(), order: z.int() });
export type GoalMilestone = z.infer<typeof goalMilestoneSchema>;

const progressPercent = z.int().min(0).max(100);

export const growthGoalSchema = z.object({
  ...listedItem,
  targetDate: dateTime.nullable(),
  status: goalStatusSchema,
  progressPercent,
  color: z.string(),
  milestones: z.array(goalMilestoneSchema),
});
export type Goal = z.infer<typeof growthGoalSchema>;

export const goalListResponseSchema = z.object({ goals: z.array(growthGoalSchema) });

export const createGoalMilestoneRequestSchema = z.object({
  id: id.optional(),
  title: itemText.title,
  done: z.boolean().default(false),
  order: position,
});

const changeable = {
  ...itemText,
  targetDate: dateTime.nullable(),
  status: goalStatusSchema,
  progressPercent,
  color,
  position,
};

/**
 * Later keys win, so `title` and `color` replace their optional forms and `status` gains a
 * default.
 */
export const createGoalRequestSchema = z.object({
  ...z.object(changeable).partial().shape,
  title: changeable.title,
  color,
  status: goalStatusSchema.default("active"),
  milestones: z.array(createGoalMilestoneRequestSchema).optional(),
});

/**
 * `status` has no default here, because one could reset the status of a goal whose update leaves
 * it out.
 */
export const updateGoalRequestSchema = z
  .object({
    ...changeable,
    ...sharingFields,
    /** Replaces the whole list. The client chooses the ids of new milestones. */
    milestones: z.array(goalMilestoneSchema.extend({ title: itemText.title })),
  })
  .partial();

/**
 * The sharing fields must be added before the check; the update schema already contains them.
 */
export const createTeamGoalRequestSchema = refineTeamSharingRequest(
  createGoalRequestSchema.extend(teamSharingRequestFieldsSchema.shape),
);
export const updateTeamGoalRequestSchema = refineTeamSharingUpdate(updateGoalRequestSchema);

export const listGoalsQuerySchema = z.object({ status: goalStatusSchema.optional() });
