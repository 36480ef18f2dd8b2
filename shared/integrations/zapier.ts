/*
 * Defines the events that can start a Zap, the texts shown for them, and the zod schemas for
 * subscribing, sending an event and viewing subscriptions and deliveries. One table of events
 * feeds both the event schema and the labels, and that schema is reused in each record that names
 * an event. The label and error helpers turn stored codes into text for display.
 */
import { z } from "zod";
import { dateTime, id, webAddress, webAddressUpTo } from "../common/fields";
import { getUserErrorMessage } from "../errors/user-messages";
import { msg } from "../i18n/msg";
import { taskPrioritySchema, taskStatusSchema } from "../productivity/tasks";
import { userRefSchema } from "./connect";
import { teamOAuthGrantSchema } from "./outside-apps";

/**
 * Add a new event here only: the schema and the labels are both derived from this table. `as
 * const` keeps the names as literal types, without which `ZapierEvent` would widen to any string.
 */
const EVENTS = [
  ["task.created", msg("New task")],
  ["task.assigned", msg("Task assigned")],
  ["task.completed", msg("Task completed")],
  ["task.status_changed", msg("Task status changed")],
  ["task.comment_added", msg("New task comment")],
  ["member.joined", msg("New team member")],
  ["project.created", msg("New project")],
  ["task.updated", msg("Task updated")],
  ["task.unassigned", msg("Task unassigned")],
  ["task.priority_changed", msg("Task priority changed")],
  ["task.deleted", msg("Task deleted")],
  ["project.status_changed", msg("Project status changed")],
  ["project.health_changed", msg("Project health changed")],
  ["project.completed", msg("Project completed")],
  ["project.deleted", msg("Project deleted")],
  ["member.left", msg("Team member left")],
  ["member.role_changed", msg("Member role changed")],
  ["approval.requested", msg("Approval requested")],
  ["approval.approved", msg("Approval approved")],
  ["approval.rejected", msg("Approval rejected")],
  ["note.created", msg("New shared note")],
  ["goal.completed", msg("Goal completed")],
] as const;

/** The events that can start a Zap. */
export const zapierEventSchema = z.enum(EVENTS.map(([event]) => event));
export type ZapierEvent = z.infer<typeof zapierEventSchema>;

/**
 * Keyed by plain strings, not by `ZapierEvent`, so that a name outside the table can be looked up
 * and fall back to itself.
 */
export const ZAPIER_EVENT_LABELS: ReadonlyMap<string, string> = new Map(EVENTS);

/** An unknown event is shown by its name. */
export const getZapierEventLabel = (event: string): string => ZAPIER_EVENT_LABELS.get(event) ?? event;

export const zapierHookHealthSchema = z.enum(["active", "failing", "disabled"]);
export type ZapierHookHealth = z.infer<typeof zapierHookHealthSchema>;

/**
 * The `Record` type requires a label for each health value, so a new value in the enum doesn't
 * compile until it has one here.
 */
export const ZAPIER_HEALTH_LABELS: Readonly<Record<ZapierHookHealth, string>> = {
  active: "Active",
  failing: "Failing",
  disabled: "Disabled",
};

/**
 * `partial` makes each filter optional but keeps the object strict: {} is valid, while a
 * misspelled filter name is an error instead of being dropped.
 */
export const zapierHookFiltersSchema = z
  .strictObject({
    projectId: id,
    categoryId: id,
    assigneeId: id,
    priority: taskPrioritySchema,
    toStatus: taskStatusSchema,
  })
  .partial();
export type ZapierHookFilters = z.infer<typeof zapierHookFiltersSchema>;

export const zapierSubscribeRequestSchema = z.object({
  event: zapierEventSchema,
  targetUrl: webAddressUpTo(500),
  teamId: id,
  filters: zapierHookFiltersSchema.optional(),
});

/**
 * `data` accepts any values under string keys and is not tied to `event`, so a reader has to check
 * its fields before using them.
 */
export const zapierEventEnvelopeSchema = z.object({
  id: z.string(),
  event: zapierEventSchema,
  occurredAt: dateTime,
  team: z.object({ id, name: z.string() }),
  data: z.record(z.string(), z.unknown()),
});

/**
 * `filters` is required here, although a subscribe request may leave it out; a subscription
 * without filters therefore needs {}.
 */
export const zapierSubscriptionSchema = z.object({
  id,
  event: zapierEventSchema,
  teamId: id,
  filters: zapierHookFiltersSchema,
  app: z.object({ id: z.string(), name: z.string(), logoUrl: webAddress.nullable() }),
  createdBy: userRefSchema,
  /** Only parts of the address, because the whole address is secret. */
  target: z.object({ host: z.string(), hint: z.string() }),
  health: zapierHookHealthSchema,
  lastDeliveredAt: dateTime.nullable(),
  lastErrorCode: z.string().nullable(),
  createdAt: dateTime,
});
export type ZapierSubscription = z.infer<typeof zapierSubscriptionSchema>;

/**
 * Nullable fields must still be present: `httpStatus: null` passes, but a delivery without the key
 * fails.
 */
export const zapierDeliverySchema = z.object({
  id,
  event: zapierEventSchema,
  status: z.enum(["delivered", "failed", "retrying", "dropped"]),
  httpStatus: z.int().nullable(),
  attempts: z.int(),
  durationMs: z.int().nullable(),
  errorCode: z.string().nullable(),
  at: dateTime,
});
export type ZapierDelivery = z.infer<typeof zapierDeliverySchema>;
export const zapierDeliveriesResponseSchema = z.object({ deliveries: z.array(zapierDeliverySchema) });

/** For members who can't manage the team's connections, the lists are empty. */
export const zapierTeamViewSchema = z.object({
  canManage: z.boolean(),
  apps: z.array(teamOAuthGrantSchema),
  subscriptions: z.array(zapierSubscriptionSchema),
  appCount: z.int(),
  subscriptionCount: z.int(),
  limit: z.int().min(1),
  availableEvents: z.array(zapierEventSchema),
});
/**
 * The counts are not compared with the lengths of the lists, so empty lists may come with counts
 * above zero.
 */
export type ZapierTeamView = z.infer<typeof zapierTeamViewSchema>;

/**
 * Both null and an empty code give null, so a caller can use the result to decide whether to show
 * an error at all.
 */
export const getZapierErrorCopy = (code: string | null): string | null => (code ? getUserErrorMessage(code) : null);
