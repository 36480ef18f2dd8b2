import type { AutomationConditionField, AutomationConditionOperator } from "@shared/company/automations/conditions";
import type { AutomationMentionSource, AutomationTaskUpdatedField } from "@shared/company/automations/triggers";
import { msg } from "@shared/i18n/msg";
import { PROJECT_HEALTH_LABELS, PROJECT_STATUS_LABELS } from "@shared/productivity/projects";
import { TASK_PRIORITY_LABELS, TASK_STATUS_LABELS } from "@shared/productivity/task-labels";
import { APPROVAL_STATUS_LABELS, APPROVAL_SUBJECT_KIND_LABELS, ORG_ROLE_LABELS } from "../../company/labels";

export type Labels<Value extends string = string> = Readonly<Record<Value, string>>;

/** `label` is shown in the editor, `phrase` in the rule's sentence. */
export const CONDITION_FIELDS: Readonly<Record<AutomationConditionField, { label: string; phrase: string }>> = {
  "task.status": { label: msg("Status"), phrase: "the status" },
  "task.priority": { label: msg("Priority"), phrase: "the priority" },
  "task.assignee": { label: msg("Assignee", { context: "person" }), phrase: "the assignee" },
  "task.creator": { label: msg("Task creator"), phrase: "the task creator" },
  "task.tags": { label: msg("Tags"), phrase: "the tags" },
  "task.project": { label: msg("Project"), phrase: "the project" },
  "task.team": { label: msg("Department"), phrase: "the department" },
  "task.title": { label: msg("Task name"), phrase: "the task name" },
  "task.description": { label: msg("Description"), phrase: "the description" },
  "task.due_date": { label: msg("Due date"), phrase: "the due date" },
  "task.due_in_hours": { label: msg("Time until due"), phrase: "the time until due" },
  "project.status": { label: msg("Project status"), phrase: "the project status" },
  "project.health": { label: msg("Project health"), phrase: "the project health" },
  "project.name": { label: msg("Project name"), phrase: "the project name" },
  "project.owner": { label: msg("Project owner"), phrase: "the project owner" },
  "project.team": { label: msg("Project department"), phrase: "the project's department" },
  "mention.user": { label: msg("Person mentioned"), phrase: "the person mentioned" },
  "mention.actor": { label: msg("Person who mentioned them"), phrase: "the person who mentioned them" },
  "mention.source": { label: msg("Where they were mentioned"), phrase: "where they were mentioned" },
  "channel.id": { label: msg("Channel"), phrase: "the channel" },
  "channel.message": { label: msg("Message"), phrase: "the message" },
  "member.user": { label: msg("Member"), phrase: "the member" },
  "member.role": { label: msg("Member's role"), phrase: "the member's role" },
  "member.team": { label: msg("Member's department"), phrase: "the member's department" },
  "approval.subject_kind": { label: msg("What needs approval"), phrase: "what needs approval" },
  "approval.status": { label: msg("Approval status"), phrase: "the approval status" },
  "approval.requester": { label: msg("Who asked for approval"), phrase: "who asked for approval" },
};

export const OPERATOR_LABELS: Labels<AutomationConditionOperator> = {
  eq: msg("is"),
  neq: msg("is not"),
  in: msg("is any of"),
  not_in: msg("is none of"),
  contains: msg("contains"),
  not_contains: msg("doesn't contain"),
  is_empty: msg("is empty"),
  is_not_empty: msg("is not empty"),
  gt: msg("is more than"),
  lt: msg("is less than"),
  before: msg("is before"),
  after: msg("is after"),
};

export const MENTION_SOURCE_LABELS: Labels<AutomationMentionSource> = {
  task_comment: msg("Task comments"),
  task_description: msg("Task descriptions"),
  channel_message: msg("Channel messages"),
};

export const TASK_FIELD_LABELS: Labels<AutomationTaskUpdatedField> = {
  title: msg("Title"),
  description: msg("Description"),
  status: msg("Status"),
  priority: msg("Priority"),
  dueDate: msg("Due date"),
  assignee: msg("Assignee"),
  tags: msg("Tags"),
  project: msg("Project"),
};

const ENUM_LABELS: Partial<Record<AutomationConditionField, Labels>> = {
  "task.status": TASK_STATUS_LABELS,
  "task.priority": TASK_PRIORITY_LABELS,
  "project.status": PROJECT_STATUS_LABELS,
  "project.health": PROJECT_HEALTH_LABELS,
  "member.role": ORG_ROLE_LABELS,
  "mention.source": MENTION_SOURCE_LABELS,
  "approval.subject_kind": APPROVAL_SUBJECT_KIND_LABELS,
  "approval.status": APPROVAL_STATUS_LABELS,
};

export const conditionEnumOptions = (field: AutomationConditionField): Labels => ENUM_LABELS[field] ?? {};
