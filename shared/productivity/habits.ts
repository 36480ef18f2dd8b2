/*
 * Describes habits, the check-ins that record them and a summary with streaks, together with the
 * requests for each. A habit sets how many times a day it is to be done, and a check-in holds the
 * count for one day; the schemas do not compare the two. Requests to create and to update a habit
 * are built from the same `changeable` fields, and the variants for teams add checks on sharing.
 */
import { z } from "zod";
import { clockTime, color, count, dateTime, dayKey, id, position, text } from "../common/fields";
import { optionalBooleanQuerySchema } from "../common/query-flags";
import {
  refineTeamSharingRequest,
  refineTeamSharingUpdate,
  sharingFields,
  teamSharingRequestFieldsSchema,
} from "../common/sharing";
import { itemText, listedItem } from "./owned-items";

export const habitFrequencySchema = z.enum(["daily", "weekly"]);

/** 0 is Sunday. */
export const daysOfWeekSchema = z.array(z.int().min(0).max(6));

/** How often per day. */
const times = z.int().min(1);

/**
 * `daysOfWeek` is required for both frequencies, and an empty list or a repeated day is accepted.
 */
export const habitSchema = z.object({
  ...listedItem,
  color: z.string(),
  frequency: habitFrequencySchema,
  daysOfWeek: daysOfWeekSchema,
  targetCount: times,
  reminderTime: clockTime.nullable(),
  archived: z.boolean(),
});
export type Habit = z.infer<typeof habitSchema>;

export const habitCheckInSchema = z.object({
  id,
  habitId: id,
  date: dayKey,
  count: times,
  note: z.string().nullable(),
  createdAt: dateTime,
});
export type HabitCheckIn = z.infer<typeof habitCheckInSchema>;

export const habitSummaryItemSchema = z.object({
  habit: habitSchema,
  checkIns: z.array(habitCheckInSchema),
  currentStreak: count,
  bestStreak: count,
});
export type HabitSummaryItem = z.infer<typeof habitSummaryItemSchema>;

export const habitSummaryResponseSchema = z.object({
  habits: z.array(habitSummaryItemSchema),
  from: z.string(),
  to: z.string(),
});
export type HabitSummary = z.infer<typeof habitSummaryResponseSchema>;
export const habitListResponseSchema = z.object({ habits: z.array(habitSchema) });

/**
 * Lacks `archived`, which only the update adds. Zod drops the field if a create request sends it.
 */
const changeable = {
  ...itemText,
  color,
  frequency: habitFrequencySchema,
  daysOfWeek: daysOfWeekSchema,
  targetCount: times,
  position,
  reminderTime: clockTime.nullable(),
};

/**
 * The keys after the spread replace the optional ones, so a request with just a title and a colour
 * becomes a daily habit with a target of 1.
 */
export const createHabitRequestSchema = z.object({
  ...z.object(changeable).partial().shape,
  title: changeable.title,
  color,
  frequency: habitFrequencySchema.default("daily"),
  targetCount: times.default(1),
});

export const updateHabitRequestSchema = z.object({ ...changeable, archived: z.boolean(), ...sharingFields }).partial();

export const createTeamHabitRequestSchema = refineTeamSharingRequest(
  createHabitRequestSchema.extend(teamSharingRequestFieldsSchema.shape),
);
export const updateTeamHabitRequestSchema = refineTeamSharingUpdate(updateHabitRequestSchema);

export const listHabitsQuerySchema = z.object({ archived: optionalBooleanQuerySchema });
export const habitSummaryQuerySchema = z.object({ from: dayKey, to: dayKey });

/**
 * The note may be missing or null in a request, while a check-in in a reply must state null.
 */
export const createHabitCheckInRequestSchema = z.object({
  date: dayKey,
  count: times.default(1),
  note: text(0, 500).nullish(),
});
/**
 * A count of 0 is refused, so an update cannot empty a check-in.
 */
export const updateHabitCheckInRequestSchema = z.object({ count: times });
