import { keysOf } from "@shared/common/keys";
import type { AutomationActionKind } from "@shared/company/automations/actions";
import { automationActionAvailableForTrigger } from "@shared/company/automations/availability";
import type { AutomationTriggerKind } from "@shared/company/automations/triggers";
import { msg } from "@shared/i18n/msg";
import { t, translateLabels } from "../../base/i18n";
import { filterByQuery } from "../../kit/fields/list-search";
import type { RdIconName } from "../../kit/rd-icon";

interface CatalogueOption<Groups extends readonly { id: string }[]> {
  label: string;
  icon: RdIconName;
  group: Groups[number]["id"];
}

const AUTOMATION_TRIGGER_GROUPS = [
  { id: "tasks", label: msg("Tasks") },
  { id: "conversation", label: msg("Comments, mentions, and messages") },
  { id: "projects", label: msg("Projects") },
  { id: "notes_goals", label: msg("Notes and goals") },
  { id: "approvals", label: msg("Approvals") },
  { id: "integrations", label: msg("Integrations") },
  { id: "people", label: msg("People") },
  { id: "schedule", label: msg("Schedule") },
] as const;

/** In the order of the picker. */
export const AUTOMATION_TRIGGER_OPTIONS: Readonly<
  Record<AutomationTriggerKind, CatalogueOption<typeof AUTOMATION_TRIGGER_GROUPS> & { hint: string }>
> = {
  "task.created": {
    label: msg("Task is created"),
    hint: msg("Any new task in the company"),
    icon: "plus",
    group: "tasks",
  },
  "task.updated": {
    label: msg("Task is updated"),
    hint: msg("Title, dates, tags, and more"),
    icon: "compose",
    group: "tasks",
  },
  "task.status_changed": {
    label: msg("Task status changes"),
    hint: msg("Optionally from or to a status"),
    icon: "checkcircle",
    group: "tasks",
  },
  "task.completed": { label: msg("Task is completed"), hint: msg("Moves to Done"), icon: "check", group: "tasks" },
  "task.assigned": {
    label: msg("Task is assigned"),
    hint: msg("To anyone or one person"),
    icon: "userplus",
    group: "tasks",
  },
  "task.unassigned": {
    label: msg("Task is unassigned"),
    hint: msg("Assignee is cleared"),
    icon: "user",
    group: "tasks",
  },
  "task.priority_changed": {
    label: msg("Task priority changes"),
    hint: msg("Optionally to one priority"),
    icon: "flag",
    group: "tasks",
  },
  "task.due_soon": {
    label: msg("Task is due soon"),
    hint: msg("Hours before the due date"),
    icon: "clock",
    group: "tasks",
  },
  "task.overdue": {
    label: msg("Task becomes overdue"),
    hint: msg("Open past its due date"),
    icon: "flame",
    group: "tasks",
  },
  "task.tag_added": {
    label: msg("Tag is added to a task"),
    hint: msg("Any tag or one tag"),
    icon: "tag",
    group: "tasks",
  },
  "task.deleted": {
    label: msg("Task is deleted"),
    hint: msg("Removed for good, not archived"),
    icon: "trash",
    group: "tasks",
  },
  "mention.created": {
    label: msg("Someone is mentioned"),
    hint: msg("In comments, descriptions, or channels"),
    icon: "at",
    group: "conversation",
  },
  "task.comment_added": {
    label: msg("Comment is added"),
    hint: msg("Optionally containing a keyword"),
    icon: "message",
    group: "conversation",
  },
  "channel.message_posted": {
    label: msg("Message is posted"),
    hint: msg("In any channel or one channel"),
    icon: "hash",
    group: "conversation",
  },
  "project.created": {
    label: msg("Project is created"),
    hint: msg("Any new project"),
    icon: "folder",
    group: "projects",
  },
  "project.status_changed": {
    label: msg("Project status changes"),
    hint: msg("Active, completed, archived"),
    icon: "layers",
    group: "projects",
  },
  "project.health_changed": {
    label: msg("Project health changes"),
    hint: msg("On track, at risk, off track"),
    icon: "gauge",
    group: "projects",
  },
  "project.completed": {
    label: msg("Project is completed"),
    hint: msg("Marked complete"),
    icon: "checkcircle",
    group: "projects",
  },
  "project.deleted": {
    label: msg("Project is deleted"),
    hint: msg("Removed for good"),
    icon: "trash",
    group: "projects",
  },
  "note.created": {
    label: msg("Note is shared"),
    hint: msg("A new team note that is not private"),
    icon: "note",
    group: "notes_goals",
  },
  "goal.completed": {
    label: msg("Goal is completed"),
    hint: msg("A team goal that is not private"),
    icon: "target",
    group: "notes_goals",
  },
  "approval.requested": {
    label: msg("Approval is requested"),
    hint: msg("For a task, project, or template"),
    icon: "shield",
    group: "approvals",
  },
  "approval.approved": {
    label: msg("Approval is approved"),
    hint: msg("Final approver signs off"),
    icon: "check",
    group: "approvals",
  },
  "approval.rejected": {
    label: msg("Approval is rejected"),
    hint: msg("Changes requested"),
    icon: "x",
    group: "approvals",
  },
  "github.pull_request_merged": {
    label: msg("GitHub pull request is merged"),
    hint: msg("A PR linked to a task merges"),
    icon: "branch",
    group: "integrations",
  },
  "member.joined": {
    label: msg("Member joins"),
    hint: msg("Added, invited, or joined"),
    icon: "userplus",
    group: "people",
  },
  "member.left": { label: msg("Member leaves"), hint: msg("Removed or left"), icon: "logout", group: "people" },
  "member.role_changed": {
    label: msg("Member role changes"),
    hint: msg("Admin, manager, member, guest"),
    icon: "key",
    group: "people",
  },
  "schedule.recurring": {
    label: msg("On a schedule"),
    hint: msg("Daily, weekly, or monthly"),
    icon: "calendar",
    group: "schedule",
  },
};

const AUTOMATION_ACTION_GROUPS = [
  { id: "communicate", label: msg("Let people know") },
  { id: "update", label: msg("Change the task") },
  { id: "create", label: msg("Create something") },
  { id: "timing", label: msg("Timing") },
  { id: "integrations", label: msg("Integrations") },
  { id: "advanced", label: msg("Advanced") },
] as const;

/** In the order of the menu. */
export const AUTOMATION_ACTION_OPTIONS: Readonly<
  Record<AutomationActionKind, CatalogueOption<typeof AUTOMATION_ACTION_GROUPS>>
> = {
  "notification.send": { label: msg("Notify someone"), icon: "bell", group: "communicate" },
  "task.add_comment": { label: msg("Add a comment"), icon: "message", group: "communicate" },
  "channel.post_message": { label: msg("Post in a channel"), icon: "hash", group: "communicate" },
  "task.assign": { label: msg("Assign someone"), icon: "userplus", group: "update" },
  "task.unassign": { label: msg("Remove the assignee"), icon: "user", group: "update" },
  "task.set_status": { label: msg("Change the status"), icon: "checkcircle", group: "update" },
  "task.set_priority": { label: msg("Change the priority"), icon: "flag", group: "update" },
  "task.set_due_date": { label: msg("Change the due date"), icon: "calendar", group: "update" },
  "task.add_tag": { label: msg("Add a tag"), icon: "tag", group: "update" },
  "task.remove_tag": { label: msg("Remove a tag"), icon: "tag", group: "update" },
  "task.move_to_project": { label: msg("Move to a project"), icon: "folder", group: "update" },
  "task.create": { label: msg("Create a task"), icon: "tasks", group: "create" },
  "task.create_subtask": { label: msg("Add a subtask"), icon: "checklist", group: "create" },
  "approval.request": { label: msg("Ask for approval"), icon: "shield", group: "create" },
  "flow.delay": { label: msg("Wait before the next step"), icon: "clock", group: "timing" },
  "discord.post": { label: msg("Send to Discord"), icon: "hash", group: "integrations" },
  "webhook.send": { label: msg("Send to another app (webhook)"), icon: "link", group: "advanced" },
};

const inGroups = <Option extends { group: string }>(
  groups: readonly { id: string; label: string }[],
  options: readonly Option[],
) =>
  groups
    .map(({ id, label }) => ({ id, label: t(label), options: options.filter(({ group }) => group === id) }))
    .filter((group) => group.options.length > 0);

const translatedRows = <Kind extends string, Option>(table: Readonly<Record<Kind, Option>>) =>
  keysOf(table).map((kind) => ({ ...translateLabels(table[kind], t), kind }));

export const filterAutomationTriggerGroups = (query: string) =>
  inGroups(
    AUTOMATION_TRIGGER_GROUPS,
    filterByQuery(translatedRows(AUTOMATION_TRIGGER_OPTIONS), query, ({ label, hint }) => [label, hint]),
  );

export const availableAutomationActionGroups = (triggerKind: AutomationTriggerKind) =>
  inGroups(
    AUTOMATION_ACTION_GROUPS,
    translatedRows(AUTOMATION_ACTION_OPTIONS).filter(({ kind }) =>
      automationActionAvailableForTrigger(kind, triggerKind),
    ),
  );
