/*
 * Schemas for rules that produce tasks at a daily, weekly or monthly rhythm. One set of rule
 * fields feeds the stored record, the creation request and the update, each of which loosens or
 * tightens some of them. Team requests are built from the personal ones and then wrapped in the
 * sharing rules.
 */
import { z } from "zod";
import { clockTime, dateTime, tags } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import {
  refineTeamSharingRequest,
  refineTeamSharingUpdate,
  sharingFields,
  teamSharingRequestFieldsSchema,
} from "../common/sharing";
import { daysOfWeekSchema } from "./habits";
import { itemText, ownedItem } from "./owned-items";
import { reminderMinutesBeforeSchema, taskCategoryIdSchema, taskPrioritySchema } from "./tasks";

export const recurringTaskStatusSchema = z.enum(["active", "paused"]);

export const recurrenceFrequencySchema = z.enum(["daily", "weekly", "monthly"]);
export type RecurrenceFrequency = z.infer<typeof recurrenceFrequencySchema>;

/**
 * Kept without a default so that updates can use it. The default of 1 is added just for creation.
 */
const interval = z.int().min(1);

/** The fields of the rule that requests can set. */
const rule = {
  ...itemText,
  frequency: recurrenceFrequencySchema,
  interval,
  daysOfWeek: daysOfWeekSchema,
  dueTime: clockTime,
  category: taskCategoryIdSchema,
  priority: taskPrioritySchema,
  tags,
  reminderMinutesBefore: reminderMinutesBeforeSchema,
  nextDueDate: dateTime,
};

/**
 * Later keys replace earlier ones, so the overrides must stay below `...rule`. They let records
 * without a description, weekdays or reminder be read; a missing description becomes null.
 */
export const recurringTaskSchema = z.object({
  ...ownedItem,
  ...rule,
  lifeContext: lifeContextSchema,
  description: rule.description.default(null),
  status: recurringTaskStatusSchema,
  daysOfWeek: daysOfWeekSchema.optional(),
  reminderMinutesBefore: reminderMinutesBeforeSchema.optional(),
  lastGeneratedAt: dateTime.nullish(),
});
export type RecurringTask = z.infer<typeof recurringTaskSchema>;

export const recurringTaskListResponseSchema = z.object({ recurringTasks: z.array(recurringTaskSchema) });

/**
 * First makes all rule fields optional, then puts the required ones back. Moving the spread to the
 * end would make title, frequency and due date optional again and lose the default interval.
 */
export const createRecurringTaskRequestSchema = z.object({
  ...z.object(rule).partial().shape,
  title: rule.title,
  lifeContext: lifeContextSchema,
  frequency: recurrenceFrequencySchema,
  interval: interval.default(1),
  dueTime: clockTime,
  nextDueDate: dateTime,
});
export type CreateRecurringTaskRequest = z.input<typeof createRecurringTaskRequestSchema>;

/**
 * Pausing a rule goes through here, as `status` can't be set on creation.
 */
export const updateRecurringTaskRequestSchema = z
  .object({ ...rule, status: recurringTaskStatusSchema, ...sharingFields })
  .partial();
export type UpdateRecurringTaskRequest = z.input<typeof updateRecurringTaskRequestSchema>;

/**
 * Omits the life context before the sharing rules are applied to the finished shape.
 */
export const createTeamRecurringTaskRequestSchema = refineTeamSharingRequest(
  createRecurringTaskRequestSchema.omit({ lifeContext: true }).extend(teamSharingRequestFieldsSchema.shape),
);
export const updateTeamRecurringTaskRequestSchema = refineTeamSharingUpdate(updateRecurringTaskRequestSchema);

export const listRecurringTasksQuerySchema = z.object({
  lifeContext: lifeContextSchema,
  status: recurringTaskStatusSchema.optional(),
});
export const listTeamRecurringTasksQuerySchema = listRecurringTasksQuerySchema.pick({ status: true });
