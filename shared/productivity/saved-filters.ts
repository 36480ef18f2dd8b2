/*
 * Schemas for named task filters that a user keeps for a life context, along with the requests to
 * list, create and change them.
 */
import { z } from "zod";
import { dateTime, id, position, text } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { listTasksQuerySchema } from "./tasks";

/** The stored filters of the task list. Missing filters don't restrict the list. */
export const savedFilterSpecSchema = listTasksQuerySchema
  .pick({ q: true, status: true, category: true, projectId: true, assigneeId: true, priority: true })
  .extend({ archived: z.boolean().optional(), includeArchived: z.boolean().optional() });
export type SavedFilterSpec = z.infer<typeof savedFilterSpecSchema>;

/**
 * Shared by the record and both requests, so a new editable field has to be added only here.
 */
const changeable = { name: text(1, 100), spec: savedFilterSpecSchema, position };

export const savedFilterSchema = z.object({
  id,
  userId: id,
  lifeContext: lifeContextSchema,
  ...changeable,
  createdAt: dateTime,
  updatedAt: dateTime,
});
export type SavedFilter = z.infer<typeof savedFilterSchema>;

export const savedFilterListQuerySchema = z.object({ lifeContext: lifeContextSchema.optional() });
export const savedFilterListResponseSchema = z.object({ filters: z.array(savedFilterSchema) });

/**
 * `position` comes after the spread to replace the required version with an optional one.
 */
export const createSavedFilterRequestSchema = z.object({
  lifeContext: lifeContextSchema,
  ...changeable,
  position: position.optional(),
});
export type CreateSavedFilterRequest = z.input<typeof createSavedFilterRequestSchema>;

/**
 * The life context is missing on purpose: a filter stays in the one it was created for, and a
 * value sent here is stripped.
 */
export const updateSavedFilterRequestSchema = z.object(changeable).partial();
export type UpdateSavedFilterRequest = z.input<typeof updateSavedFilterRequestSchema>;
