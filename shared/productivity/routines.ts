/*
 * Schemas for routines, their steps and their completions, plus the check whether a routine falls
 * on a given date. Weekdays are numbered as in `Date.getDay`, from 0 for Sunday to 6 for Saturday.
 * Creation and update share one set of changeable fields, and the team requests add the sharing
 * rules on top. Steps are stricter in updates than on creation.
 */
import { z } from "zod";
import { clockTime, dateTime, dayKey, id, position } from "../common/fields";
import { booleanQueryDefaultFalseSchema } from "../common/query-flags";
import {
  refineTeamSharingRequest,
  refineTeamSharingUpdate,
  sharingFields,
  teamSharingRequestFieldsSchema,
} from "../common/sharing";
import { daysOfWeekSchema } from "./habits";
import { itemText, listedItem } from "./owned-items";
import { reminderMinutesBeforeSchema } from "./tasks";

const durationMinutes = z.int().min(0);

/**
 * `order` may be any whole number, even a negative one, so sort by it and don't use it as an
 * index.
 */
export const routineStepSchema = z.object({ id, title: z.string(), durationMinutes, order: z.int() });
export type RoutineStep = z.infer<typeof routineStepSchema>;

export const routineSchema = z.object({
  ...listedItem,
  daysOfWeek: daysOfWeekSchema,
  timeOfDay: clockTime,
  reminderMinutesBefore: reminderMinutesBeforeSchema,
  archived: z.boolean(),
  steps: z.array(routineStepSchema),
});
export type Routine = z.infer<typeof routineSchema>;

/**
 * `stepsCompleted` holds ids, not positions, so reordering the steps doesn't change what was done.
 */
export const routineCompletionSchema = z.object({
  id,
  routineId: id,
  completedAt: dateTime,
  stepsCompleted: z.array(id),
  completed: z.boolean().optional(),
});
export type RoutineCompletion = z.infer<typeof routineCompletionSchema>;

export const routineListResponseSchema = z.object({ routines: z.array(routineSchema) });
export const routineTodayResponseSchema = z.object({ routines: z.array(routineSchema), date: dayKey });

/** Uses the days of the week in the user's time zone. */
export const isRoutineScheduledForDate = (daysOfWeek: readonly number[], date: Date): boolean =>
  daysOfWeek.includes(date.getDay());

/**
 * A new step may come without an id and without a duration, which then becomes 0 minutes.
 */
export const createRoutineStepRequestSchema = z.object({
  id: id.optional(),
  title: itemText.title,
  durationMinutes: durationMinutes.default(0),
  order: position,
});

const changeable = {
  ...itemText,
  daysOfWeek: daysOfWeekSchema,
  timeOfDay: clockTime,
  reminderMinutesBefore: reminderMinutesBeforeSchema,
  position,
};

/**
 * The title, weekdays and time are listed again after the optional fields to make them required.
 * The order matters, since the last key wins.
 */
export const createRoutineRequestSchema = z.object({
  ...z.object(changeable).partial().shape,
  title: changeable.title,
  daysOfWeek: daysOfWeekSchema,
  timeOfDay: clockTime,
  steps: z.array(createRoutineStepRequestSchema).optional(),
});
export type CreateRoutineRequest = z.input<typeof createRoutineRequestSchema>;

/**
 * `partial` works on the top level only: `steps` may be left out, but a step that is sent needs
 * its id, title, duration and order.
 */
export const updateRoutineRequestSchema = z
  .object({
    ...changeable,
    archived: z.boolean(),
    ...sharingFields,
    /** Replaces the whole list. The client chooses the ids of new steps. */
    steps: z.array(routineStepSchema.extend({ title: itemText.title })),
  })
  .partial();

export const createTeamRoutineRequestSchema = refineTeamSharingRequest(
  createRoutineRequestSchema.extend(teamSharingRequestFieldsSchema.shape),
);
export const updateTeamRoutineRequestSchema = refineTeamSharingUpdate(updateRoutineRequestSchema);

export const listRoutinesQuerySchema = z.object({ archived: booleanQueryDefaultFalseSchema });

/**
 * An empty object is a valid request here and means that no steps are listed. The progress request
 * below requires both the day and the list.
 */
export const completeRoutineRequestSchema = z.object({ stepsCompleted: z.array(id).default([]) });
export const updateRoutineProgressRequestSchema = z.object({ date: dayKey, stepsCompleted: z.array(id) });
