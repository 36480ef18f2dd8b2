import type { AutomationActionKind } from "./actions";
import type { AutomationConditionField } from "./conditions";
import type { AutomationTriggerKind } from "./triggers";

const CONTEXT_BY_KIND = {
  "task.created": "task",
  "task.updated": "task",
  "task.status_changed": "task",
  "task.assigned": "task",
  "task.unassigned": "task",
  "task.priority_changed": "task",
  "task.due_soon": "task",
  "task.overdue": "task",
  "task.completed": "task",
  "task.comment_added": "task",
  "task.tag_added": "task",
  "task.deleted": "task_deleted",
  "mention.created": "mention",
  "project.created": "project",
  "project.status_changed": "project",
  "project.health_changed": "project",
  "project.completed": "project",
  "project.deleted": "project_deleted",
  "note.created": "note",
  "goal.completed": "goal",
  "approval.requested": "approval",
  "approval.approved": "approval",
  "approval.rejected": "approval",
  "member.joined": "member",
  "member.left": "member",
  "member.role_changed": "member",
  "channel.message_posted": "channel",
  "github.pull_request_merged": "github",
  "schedule.recurring": "schedule",
} as const satisfies Record<AutomationTriggerKind, string>;

export type AutomationTriggerContext = (typeof CONTEXT_BY_KIND)[AutomationTriggerKind];

const contexts = new Map<string, AutomationTriggerContext>(Object.entries(CONTEXT_BY_KIND));

const TASK_FIELDS = [
  "task.title",
  "task.description",
  "task.status",
  "task.priority",
  "task.assignee",
  "task.creator",
  "task.project",
  "task.team",
  "task.tags",
  "task.due_date",
  "task.due_in_hours",
] as const;
const PROJECT_FIELDS = ["project.name", "project.status", "project.health", "project.owner", "project.team"] as const;

const FIELDS_BY_CONTEXT: Record<AutomationTriggerContext, readonly AutomationConditionField[]> = {
  task: TASK_FIELDS,
  mention: [...TASK_FIELDS, "mention.user", "mention.source", "mention.actor"],
  project: PROJECT_FIELDS,
  task_deleted: [],
  project_deleted: [],
  note: [],
  goal: [],
  approval: [...TASK_FIELDS, ...PROJECT_FIELDS, "approval.subject_kind", "approval.status", "approval.requester"],
  member: ["member.user", "member.role", "member.team"],
  channel: ["channel.id", "channel.message"],
  github: TASK_FIELDS,
  schedule: [],
};

const EVENT_VARIABLES = ["actor.name", "actor.username", "rule.name"] as const;
const TASK_VARIABLES = [
  "task.title",
  "task.description",
  "task.status",
  "task.priority",
  "task.due_date",
  "task.url",
  "task.tags",
  "task.assignee",
  "task.creator",
  "task.project",
  ...EVENT_VARIABLES,
] as const;
const PROJECT_VARIABLES = ["project.name", "project.status", "project.health", "project.url"] as const;

const VARIABLES_BY_CONTEXT = {
  task: TASK_VARIABLES,
  mention: [...TASK_VARIABLES, "mentioned.name", "mentioned.username"],
  project: [...PROJECT_VARIABLES, ...EVENT_VARIABLES],
  task_deleted: ["task.title", "task.project", ...EVENT_VARIABLES],
  project_deleted: ["project.name", ...EVENT_VARIABLES],
  note: ["note.title", "note.url", ...EVENT_VARIABLES],
  goal: ["goal.title", "goal.url", ...EVENT_VARIABLES],
  approval: [...TASK_VARIABLES, ...PROJECT_VARIABLES, "approval.title", "approval.status", "approval.url"],
  member: ["member.name", "member.username", "member.role", ...EVENT_VARIABLES],
  channel: ["channel.name", "message.body", "message.url", ...EVENT_VARIABLES],
  github: [...TASK_VARIABLES, "pr.url", "pr.title", "pr.number", "pr.author", "pr.repo"],
  schedule: ["rule.name"],
} as const satisfies Record<AutomationTriggerContext, readonly string[]>;

export type AutomationVariable = (typeof VARIABLES_BY_CONTEXT)[AutomationTriggerContext][number];

/** Steps that change the task that triggered the rule. */
const TASK_EDITING: ReadonlySet<AutomationActionKind> = new Set<AutomationActionKind>([
  "task.assign",
  "task.unassign",
  "task.set_status",
  "task.set_priority",
  "task.set_due_date",
  "task.add_tag",
  "task.remove_tag",
  "task.move_to_project",
  "task.create_subtask",
  "task.add_comment",
]);
const TASK_CONTEXTS: ReadonlySet<string | undefined> = new Set(["task", "mention", "approval", "github"]);
const NO_APPROVAL_SUBJECT_CONTEXTS: ReadonlySet<string | undefined> = new Set([
  "schedule",
  "task_deleted",
  "project_deleted",
  "note",
  "goal",
]);

export const automationTriggerContext = (kind: string): AutomationTriggerContext | undefined => contexts.get(kind);

export function automationConditionFieldsForTrigger(kind: string): readonly AutomationConditionField[] {
  const context = automationTriggerContext(kind);
  return context ? FIELDS_BY_CONTEXT[context] : [];
}

export function automationVariablesForTrigger(kind: string): readonly AutomationVariable[] {
  const context = automationTriggerContext(kind);
  return context ? VARIABLES_BY_CONTEXT[context] : [];
}

export function automationActionAvailableForTrigger(actionKind: AutomationActionKind, triggerKind: string): boolean {
  const context = automationTriggerContext(triggerKind);
  if (actionKind === "approval.request") {
    return !NO_APPROVAL_SUBJECT_CONTEXTS.has(context);
  }
  return !TASK_EDITING.has(actionKind) || TASK_CONTEXTS.has(context);
}
