import { z } from "zod";
import { dateTime, id } from "../common/fields";

export const taskDependencyTypeSchema = z.enum(["finish_to_start"]);

export const taskDependencySchema = z.object({
  id,
  predecessorId: id,
  successorId: id,
  type: taskDependencyTypeSchema,
  lagDays: z.int().default(0),
  createdAt: dateTime,
});
export type TaskDependency = z.infer<typeof taskDependencySchema>;

export const taskDependencyListResponseSchema = z.object({ dependencies: z.array(taskDependencySchema) });

export const createTaskDependencyRequestSchema = z.object({
  predecessorId: id,
  type: taskDependencyTypeSchema.default("finish_to_start"),
  lagDays: z.int().min(0).max(365).default(0),
});

const movedDate = dateTime.nullable();

export const batchUpdateTaskDatesItemSchema = z.object({
  taskId: id,
  startDate: movedDate.optional(),
  dueDate: movedDate.optional(),
});

export const batchUpdateTaskDatesRequestSchema = z.object({
  updates: z.array(batchUpdateTaskDatesItemSchema).min(1).max(200),
});

export const batchUpdateTaskDatesResponseSchema = z.object({
  updated: z.array(z.object({ taskId: id, startDate: movedDate, dueDate: movedDate })),
  conflicts: z.array(z.object({ taskId: id, reason: z.string() })),
});
