import type { AutomationActionKind } from "@shared/company/automations/actions";
import {
  type AutomationTriggerContext,
  automationTriggerContext,
  automationVariablesForTrigger,
} from "@shared/company/automations/availability";
import type { AutomationPersonRef } from "@shared/company/automations/people";
import type { AutomationScheduleConfig } from "@shared/company/automations/schedule";
import {
  type AutomationTrigger,
  type AutomationTriggerKind,
  automationTriggerSchema,
  MENTION_SOURCES,
} from "@shared/company/automations/triggers";
import type { DiscordDestination } from "@shared/integrations/chat-destinations";
import type { ActionConfigs, ActionOf } from "./kinds";
import { isUsableDestination } from "./options";

export const localTimezone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone || "UTC";

export function defaultAutomationTrigger(kind: AutomationTriggerKind): AutomationTrigger {
  switch (kind) {
    case "task.due_soon":
      return { kind, config: { hoursBefore: 24 } };
    case "mention.created":
      return { kind, config: { sources: [...MENTION_SOURCES] } };
    case "schedule.recurring":
      return { kind, config: { frequency: "weekly", time: "09:00", timezone: localTimezone(), weekdays: [1] } };
    default:
      return automationTriggerSchema.parse({ kind, config: {} });
  }
}

export const withFrequency = (
  { time, timezone, weekdays, dayOfMonth = 1 }: AutomationScheduleConfig,
  frequency: AutomationScheduleConfig["frequency"],
): AutomationScheduleConfig => ({
  frequency,
  time,
  timezone,
  ...(frequency === "weekly" && { weekdays: weekdays?.length ? weekdays : [1] }),
  ...(frequency === "monthly" && { dayOfMonth }),
});

export const ADMINS: AutomationPersonRef = { kind: "role", role: "org_admin" };

export const RELATIVE_DUE_DATE = { mode: "relative", amount: 2, unit: "days" } as const;

interface MessageDefaults {
  recipient: AutomationPersonRef;
  title: string;
  discord: string;
}

const ABOUT_TASK = { title: "Update on {{task.title}}", discord: "{{task.title}} was updated" };
const ABOUT_RULE = { recipient: ADMINS, title: "{{rule.name}}", discord: "{{rule.name}}" };

const MESSAGE_DEFAULTS: Partial<Record<AutomationTriggerContext, MessageDefaults>> = {
  task: { recipient: { kind: "assignee" }, ...ABOUT_TASK },
  mention: { recipient: { kind: "mentioned" }, ...ABOUT_TASK },
  github: {
    recipient: { kind: "assignee" },
    title: "Pull request merged: {{pr.title}}",
    discord: "{{pr.repo}}#{{pr.number}} merged: {{pr.title}}",
  },
  project: {
    recipient: { kind: "project_owner" },
    title: "Update on {{project.name}}",
    discord: "{{project.name}} was updated",
  },
  approval: {
    recipient: ADMINS,
    title: "Approval update: {{approval.title}}",
    discord: "{{approval.title}} is {{approval.status}}",
  },
  member: { recipient: ADMINS, title: "Team update: {{member.name}}", discord: "{{member.name}} joined the team" },
  channel: {
    recipient: ADMINS,
    title: "New message in #{{channel.name}}",
    discord: "New message in #{{channel.name}}",
  },
};

export function defaultAutomationAction<Kind extends AutomationActionKind>(
  kind: Kind,
  triggerKind: AutomationTriggerKind = "task.created",
  destinations: readonly DiscordDestination[] = [],
): ActionOf<Kind> {
  const { recipient, title, discord } = MESSAGE_DEFAULTS[automationTriggerContext(triggerKind) ?? "task"] ?? ABOUT_RULE;
  const namesTask = automationVariablesForTrigger(triggerKind).includes("task.title");
  const onlyDestination = destinations.length === 1 ? destinations.find(isUsableDestination) : undefined;
  const configs: ActionConfigs = {
    "task.assign": { assignee: { kind: "actor" }, skipIfAssigned: false },
    "task.unassign": {},
    "task.set_status": { status: "inprogress" },
    "task.set_priority": { priority: "high" },
    "task.set_due_date": RELATIVE_DUE_DATE,
    "task.add_tag": { tag: "" },
    "task.remove_tag": { tag: "" },
    "task.move_to_project": { projectId: "" },
    "task.create": { title: namesTask ? "Follow up: {{task.title}}" : "Follow up: {{rule.name}}" },
    "task.create_subtask": { title: "Review {{task.title}}" },
    "task.add_comment": { body: "@{assignee} " },
    "channel.post_message": { channelId: "", body: "" },
    "notification.send": { recipients: [recipient], title },
    "approval.request": { approvers: [{ kind: "project_owner" }] },
    "flow.delay": { amount: 1, unit: "hours" },
    "webhook.send": { url: "https://", includeContext: true },
    "discord.post": { destinationId: onlyDestination?.id ?? "", message: discord, useEmbed: true },
  };
  return { kind, config: configs[kind] };
}
