/*
 * Defines the queries, bodies and answers for tasks, comments, team members and the connection
 * itself. The list queries grow out of one strict cursor query, and both task bodies out of one
 * strict set of changeable fields. Extending a strict object keeps it strict, so a misspelled
 * filter or field is an error. The answers are plain objects instead, which drop unknown fields
 * when parsed.
 */
import { z } from "zod";
import { carriesSomething, dateTime, id, text, trimmedText, webAddress } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { limitQuerySchema } from "../common/paging";
import { oauthScopeSchema } from "../integrations/outside-apps";
import { taskCommentSchema, taskPrioritySchema, taskSchema, taskStatusSchema } from "../productivity/tasks";

/**
 * Requests and answers of the service's API for other vendors' apps. This client never uses them. Unknown fields are
 * rejected.
 */
export const cursorQuerySchema = z.strictObject({
  limit: limitQuerySchema(25, 100),
  cursor: text(0, 512).optional(),
});
export const querySchema = trimmedText(2, 100);

export const oauthListQuerySchema = cursorQuerySchema.extend({ q: querySchema.optional() });

export const oauthTaskListQuerySchema = cursorQuerySchema.extend({
  lifeContext: lifeContextSchema.optional(),
  q: querySchema.optional(),
  status: taskStatusSchema.optional(),
  assigneeId: id.optional(),
  projectId: id.optional(),
  category: id.optional(),
  since: dateTime.optional(),
  updatedSince: dateTime.optional(),
});

export const personRefSchema = z.object({ id, username: z.string(), displayName: z.string().nullable() });

/**
 * Answers embed the category and the people as small objects, while requests refer to them by id,
 * as `categoryId` and `assigneeId`. The creator is required, but the assignee may be null.
 */
export const oauthTaskSchema = z.object({
  id,
  title: z.string(),
  description: z.string().nullable(),
  status: taskStatusSchema,
  priority: taskPrioritySchema,
  dueDate: dateTime.nullable(),
  startDate: dateTime.nullable(),
  tags: z.array(z.string()),
  category: z.object({ id, name: z.string() }).nullable(),
  projectId: id.nullable(),
  assignee: personRefSchema.nullable(),
  createdBy: personRefSchema,
  importSource: z.string().nullable(),
  url: webAddress,
  createdAt: dateTime,
  updatedAt: dateTime,
});

/** Guests and old role names don't occur here. */
export const teamMemberLiteSchema = personRefSchema.extend({ role: z.enum(["owner", "admin", "manager", "member"]) });
/**
 * `nextCursor` can be null, but the `cursor` of a query can't: a caller has to leave it out
 * instead of passing null on.
 */
export const teamMembersPageSchema = z.object({
  members: z.array(teamMemberLiteSchema),
  nextCursor: z.string().nullable(),
});

/**
 * Kept on its own because the create request needs the required form again after `partial()` has
 * made all fields optional.
 */
const title = trimmedText(1, 200);
/**
 * Leaving a field out and sending null are different inputs, and both survive parsing: `{ dueDate:
 * null }` keeps the null, `{}` has no such key. The title, description, status, priority and tags
 * don't accept null.
 */
const changeable = z
  .strictObject({
    title,
    description: text(0, 10_000),
    status: taskStatusSchema,
    priority: taskPrioritySchema,
    dueDate: dateTime.nullable(),
    startDate: dateTime.nullable(),
    assigneeId: id.nullable(),
    categoryId: id.nullable(),
    projectId: id.nullable(),
    tags: z.array(trimmedText(1, 40)).max(20),
    estimateHours: z.number().min(0).max(9999).nullable(),
  })
  .partial();

/**
 * Replaces the optional title with the required one, so a title alone is a complete request.
 */
export const oauthTaskCreateRequestSchema = changeable.extend({ title });
export const oauthTaskUpdateRequestSchema = changeable.refine(carriesSomething, {
  error: "At least one field is required",
});

export const oauthCommentCreateRequestSchema = z.strictObject({ text: trimmedText(1, 4000) });
/**
 * Answers with the full task schema plus the new comment, not with the smaller `oauthTaskSchema`.
 */
export const oauthCommentCreatedResponseSchema = taskSchema.extend({ createdComment: taskCommentSchema });

export const oauthConnectionIdentitySchema = z.object({
  user: personRefSchema,
  grant: z.object({
    id,
    scopes: z.array(oauthScopeSchema),
    teams: z.array(z.object({ id, name: z.string() })),
  }),
  connectionLabel: z.string(),
});
