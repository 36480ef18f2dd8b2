/*
 * Defines which events can start an automation and which settings each of them takes. Every entry
 * of the list pairs a literal kind with a schema for its config, and the union uses the kind to
 * pick the one schema that checks the rest. The types and the list of kinds are derived from that
 * same list, so a new trigger is added there and nowhere else in this module. Apart from the
 * schedule, whose schema is imported, settings are strict: a setting of another kind is refused.
 */
import { z } from "zod";
import { id, text } from "../../common/fields";
import { projectHealthSchema, projectStatusSchema } from "../../productivity/projects";
import { repoFullNameSchema } from "../../productivity/task-links";
import { taskPrioritySchema, taskStatusSchema } from "../../productivity/tasks";
import { approvalSubjectKindSchema } from "../approvals";
import { orgRoleSchema } from "../organisation";
import { AUTOMATION_LIMITS as LIMITS } from "./limits";
import { scheduleConfigSchema } from "./schedule";
import { emptyVariant as emptyTrigger, strictVariant as trigger, variant } from "./variant";

/**
 * The task.updated trigger takes one to eight of these names, and eight is the length of this
 * list. A ninth name needs a higher maximum there before all can be chosen together.
 */
export const TASK_UPDATED_FIELDS = [
  "title",
  "description",
  "status",
  "priority",
  "dueDate",
  "assignee",
  "tags",
  "project",
] as const;
export const automationTaskUpdatedFieldSchema = z.enum(TASK_UPDATED_FIELDS);
export type AutomationTaskUpdatedField = z.infer<typeof automationTaskUpdatedFieldSchema>;

/**
 * The mention trigger refuses duplicates and takes at most three sources, which is exactly this
 * list. Raise that maximum when a source is added.
 */
export const MENTION_SOURCES = ["task_comment", "task_description", "channel_message"] as const;
export const automationMentionSourceSchema = z.enum(MENTION_SOURCES);
export type AutomationMentionSource = z.infer<typeof automationMentionSourceSchema>;

/**
 * Shared by the triggers for task comments and channel messages, so new bounds apply to both.
 */
const keyword = text(1, 80).optional();
/**
 * The three approval triggers use this same shape, so a setting added here appears in all of them.
 */
const approvalSettings = { subjectKind: approvalSubjectKindSchema.optional() };

/** In the order in which the builder lists them. A setting that is left out matches everything. */
const triggers = [
  emptyTrigger("task.created"),
  trigger("task.updated", { fields: z.array(automationTaskUpdatedFieldSchema).min(1).max(8).optional() }),
  trigger("task.status_changed", { fromStatus: taskStatusSchema.optional(), toStatus: taskStatusSchema.optional() }),
  trigger("task.assigned", { assigneeId: id.optional() }),
  emptyTrigger("task.unassigned"),
  trigger("task.priority_changed", { toPriority: taskPrioritySchema.optional() }),
  trigger("task.due_soon", { hoursBefore: z.int().min(1).max(LIMITS.hoursBefore) }),
  emptyTrigger("task.overdue"),
  emptyTrigger("task.completed"),
  trigger("task.comment_added", { keyword }),
  trigger("task.tag_added", { tag: text(1, LIMITS.tag).optional() }),
  emptyTrigger("task.deleted"),
  trigger("mention.created", {
    sources: z
      .array(automationMentionSourceSchema)
      .min(1)
      .max(3)
      .refine((sources) => new Set(sources).size === sources.length, { error: "Mention sources must be unique" }),
    userId: id.optional(),
  }),
  emptyTrigger("project.created"),
  trigger("project.status_changed", { toStatus: projectStatusSchema.optional() }),
  trigger("project.health_changed", { toHealth: projectHealthSchema.optional() }),
  emptyTrigger("project.completed"),
  emptyTrigger("project.deleted"),
  emptyTrigger("note.created"),
  emptyTrigger("goal.completed"),
  trigger("approval.requested", approvalSettings),
  trigger("approval.approved", approvalSettings),
  trigger("approval.rejected", approvalSettings),
  emptyTrigger("member.joined"),
  emptyTrigger("member.left"),
  trigger("member.role_changed", { toRole: orgRoleSchema.optional() }),
  trigger("channel.message_posted", { channelId: id.optional(), keyword }),
  trigger("github.pull_request_merged", {
    repoFullName: repoFullNameSchema.optional(),
    baseBranch: text(1, LIMITS.branch).optional(),
  }),
  variant("schedule.recurring", scheduleConfigSchema),
] as const;

/**
 * Only the schema of the matching kind runs, so the issues concern that kind alone. Each kind may
 * occur once in the list, because zod can't tell two variants with the same literal apart.
 */
export const automationTriggerSchema = z.discriminatedUnion("kind", triggers);
export type AutomationTrigger = z.infer<typeof automationTriggerSchema>;

/**
 * Reads the literal back out of each variant, which keeps the kinds in the order of the list.
 */
export const AUTOMATION_TRIGGER_KINDS = triggers.map(({ shape }) => shape.kind.value);
const automationTriggerKindSchema = z.enum(AUTOMATION_TRIGGER_KINDS);
export type AutomationTriggerKind = z.infer<typeof automationTriggerKindSchema>;
