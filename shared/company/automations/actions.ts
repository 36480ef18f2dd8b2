import { z } from "zod";
import { id, text, trimmedText, webAddress } from "../../common/fields";
import { taskPrioritySchema, taskStatusSchema } from "../../productivity/tasks";
import { AUTOMATION_LIMITS as LIMITS } from "./limits";
import { automationAssigneeRefSchema, automationPersonRefSchema } from "./people";
import { strictVariant as action, emptyVariant as noConfigAction, variant } from "./variant";

/**
 * A text in which the service replaces variables and mentions. The limit applies to the text before the replacement.
 */
export const templateText = (max: number) => text(1, max);
export const optionalTemplate = (max: number) => text(0, max).optional();

const MINUTES_PER_UNIT = { minutes: 1, hours: 60, days: 1440 } as const;

export const delayConfigSchema = z.strictObject({
  amount: z.int().min(1).max(LIMITS.delayAmount),
  unit: z.enum(["minutes", "hours", "days"]),
});
export type AutomationDelayConfig = z.infer<typeof delayConfigSchema>;

export const delayMinutes = (amount: number, unit: AutomationDelayConfig["unit"]): number =>
  amount * MINUTES_PER_UNIT[unit];

const dueDateConfigSchema = z.discriminatedUnion("mode", [
  z.strictObject({
    mode: z.literal("relative"),
    amount: z.int().min(0).max(LIMITS.dueAmount),
    unit: z.enum(["hours", "days", "weeks"]),
  }),
  z.strictObject({ mode: z.literal("clear") }),
]);

export const DISCORD_MESSAGE_MAX = 1800;

const tagSettings = { tag: text(1, LIMITS.tag) };

const actions = [
  action("task.assign", { assignee: automationAssigneeRefSchema, skipIfAssigned: z.boolean().default(false) }),
  noConfigAction("task.unassign"),
  action("task.set_status", { status: taskStatusSchema }),
  action("task.set_priority", { priority: taskPrioritySchema }),
  variant("task.set_due_date", dueDateConfigSchema),
  action("task.add_tag", tagSettings),
  action("task.remove_tag", tagSettings),
  action("task.move_to_project", { projectId: id }),
  action("task.create", {
    title: templateText(500),
    description: optionalTemplate(4000),
    teamId: id.optional(),
    projectId: id.optional(),
    assignee: automationAssigneeRefSchema.optional(),
    priority: taskPrioritySchema.optional(),
    dueInDays: z.int().min(0).max(LIMITS.dueAmount).optional(),
  }),
  action("task.create_subtask", { title: templateText(500) }),
  action("task.add_comment", { body: templateText(4000) }),
  action("channel.post_message", { channelId: id, body: templateText(4000) }),
  action("notification.send", {
    recipients: z.array(automationPersonRefSchema).min(1).max(LIMITS.recipients),
    title: templateText(LIMITS.notificationTitle),
    body: optionalTemplate(LIMITS.notificationBody),
  }),
  action("approval.request", {
    approvers: z.array(automationPersonRefSchema).min(1).max(LIMITS.approvers),
    note: optionalTemplate(LIMITS.approvalNote),
  }),
  variant("flow.delay", delayConfigSchema),
  action("discord.post", {
    destinationId: id,
    message: trimmedText(1, DISCORD_MESSAGE_MAX),
    useEmbed: z.boolean().default(true),
  }),
  action("webhook.send", { url: webAddress.startsWith("https://"), includeContext: z.boolean().default(true) }),
] as const;

export const automationActionSchema = z.discriminatedUnion("kind", actions);
export type AutomationAction = z.infer<typeof automationActionSchema>;

export const automationActionKindSchema = z.enum(actions.map(({ shape }) => shape.kind.value));
export type AutomationActionKind = z.infer<typeof automationActionKindSchema>;

export const AUTOMATION_MAX_ACTIONS = 10;
const MAX_DELAYS = 3;
export const MAX_DELAY_MINUTES = 30 * MINUTES_PER_UNIT.days;

/** The builder recognises this problem by its text and shows a translation. */
export const TOO_MANY_WAITS = "A rule can wait at most 3 times";
export const WAITS_TOO_LONG = "Waits cannot add up to more than 30 days";
export const WAIT_AT_THE_END = "A wait cannot be the last or only step";

export const automationActionListSchema = z
  .array(automationActionSchema)
  .min(1)
  .max(AUTOMATION_MAX_ACTIONS)
  .superRefine((steps, { addIssue }) => {
    const report = (message: string, path: number[]) => addIssue({ code: "custom", message, path });
    const waits = steps.flatMap((step, index) => (step.kind === "flow.delay" ? [{ index, ...step.config }] : []));
    const surplus = waits[MAX_DELAYS];
    if (surplus) {
      report(TOO_MANY_WAITS, [surplus.index]);
    }
    if (waits.reduce((sum, { amount, unit }) => sum + delayMinutes(amount, unit), 0) > MAX_DELAY_MINUTES) {
      report(WAITS_TOO_LONG, []);
    }
    if (steps.at(-1)?.kind === "flow.delay") {
      report(WAIT_AT_THE_END, [steps.length - 1]);
    }
  });
