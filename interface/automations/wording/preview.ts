import { capitalize } from "@shared/common/capitalize";
import { formatTime24 } from "@shared/common/clock-label";
import type { ApprovalSubjectKind } from "@shared/company/approvals";
import type { AutomationActionKind } from "@shared/company/automations/actions";
import type { AutomationVariable } from "@shared/company/automations/availability";
import type { AutomationPersonRef } from "@shared/company/automations/people";
import type { AutomationTriggerKind } from "@shared/company/automations/triggers";
import { PROJECT_HEALTH_LABELS, PROJECT_STATUS_LABELS } from "@shared/productivity/projects";
import { TASK_PRIORITY_LABELS, TASK_STATUS_LABELS } from "@shared/productivity/task-labels";
import { ORG_ROLE_LABELS } from "../../company/labels";
import type { ActionConfigs, ActionOf, TriggerConfigs, TriggerOf } from "../model/kinds";
import type { AutomationNames } from "../model/options";
import { samplePerson } from "../model/people";
import { VARIABLES } from "../model/variables";
import { toSampleText } from "../model/wire-text";
import { durationPhrase, hoursPhrase, joinList, quote } from "./text";

type Lines<Configs> = { [Kind in keyof Configs]: (config: Configs[Kind], names: AutomationNames) => string };

const sample = (variable: AutomationVariable) => VARIABLES[variable].sample;

const ACTOR = sample("actor.name");
const TASK = quote(sample("task.title"));
const PROJECT = sample("project.name");
const MEMBER = sample("member.name");

const thing = (kind: ApprovalSubjectKind = "task") =>
  ({ task: TASK, project: PROJECT, template: "the “Client kickoff” template" })[kind];

const EVENTS: Lines<TriggerConfigs> = {
  "task.created": () => `${ACTOR} creates ${TASK}.`,
  "task.updated": () => `${ACTOR} edits ${TASK}.`,
  "task.status_changed": ({ toStatus = "done" }) => `${ACTOR} moves ${TASK} to ${TASK_STATUS_LABELS[toStatus]}.`,
  "task.completed": () => `${ACTOR} completes ${TASK}.`,
  "task.assigned": ({ assigneeId }, names) =>
    `${ACTOR} assigns ${TASK} to ${assigneeId ? names.user(assigneeId) : sample("task.assignee")}.`,
  "task.unassigned": () => `${ACTOR} removes the assignee from ${TASK}.`,
  "task.priority_changed": ({ toPriority = "high" }) =>
    `${ACTOR} sets ${TASK} to ${TASK_PRIORITY_LABELS[toPriority]} priority.`,
  "task.due_soon": ({ hoursBefore }) => `${TASK} is due in ${hoursPhrase(hoursBefore)}.`,
  "task.overdue": () => `${TASK} passes its due date and isn't done.`,
  "task.tag_added": ({ tag = "bug" }) => `${ACTOR} tags ${TASK} “${tag}”.`,
  "task.deleted": () => `${ACTOR} deletes ${TASK}.`,
  "task.comment_added": ({ keyword = "Can someone review this today?" }) =>
    `${ACTOR} comments on ${TASK}: “${keyword}”.`,
  "mention.created": ({ userId }, names) =>
    `${ACTOR} mentions @${userId ? names.user(userId) : sample("mentioned.name")}: “can you check the launch copy?”.`,
  "channel.message_posted": ({ channelId, keyword = sample("message.body") }, names) =>
    `${ACTOR} posts in #${channelId ? names.channel(channelId) : sample("channel.name")}: “${keyword}”.`,
  "project.created": () => `${ACTOR} creates the project ${PROJECT}.`,
  "project.status_changed": ({ toStatus = "completed" }) =>
    `${ACTOR} sets ${PROJECT} to ${PROJECT_STATUS_LABELS[toStatus]}.`,
  "project.health_changed": ({ toHealth = "at_risk" }) =>
    `${ACTOR} marks ${PROJECT} as ${PROJECT_HEALTH_LABELS[toHealth].toLowerCase()}.`,
  "project.completed": () => `${ACTOR} completes ${PROJECT}.`,
  "project.deleted": () => `${ACTOR} deletes the project ${PROJECT}.`,
  "note.created": () => `${ACTOR} shares the note ${quote(sample("note.title"))} with the team.`,
  "goal.completed": () => `${ACTOR} marks the goal ${quote(sample("goal.title"))} as completed.`,
  "approval.requested": ({ subjectKind }) => `${ACTOR} asks for approval on ${thing(subjectKind)}.`,
  "approval.approved": ({ subjectKind }) => `${thing(subjectKind)} gets its final approval.`,
  "approval.rejected": ({ subjectKind }) => `${ACTOR} sends ${thing(subjectKind)} back with changes requested.`,
  "github.pull_request_merged": ({ repoFullName = sample("pr.repo"), baseBranch = "main" }) =>
    `${sample("pr.author")} merges ${repoFullName}#${sample("pr.number")} into ${baseBranch}, which is linked to ${TASK}.`,
  "member.joined": () => `${MEMBER} joins the company.`,
  "member.left": () => `${MEMBER} leaves the company.`,
  "member.role_changed": ({ toRole = "org_manager" }) => `${ACTOR} makes ${MEMBER} a ${ORG_ROLE_LABELS[toRole]}.`,
  "schedule.recurring": ({ time }) => `It's ${formatTime24(time)} on a scheduled day.`,
};

const quoted = (text: string, max?: number) => (text ? quote(text, max) : "…");
const sampleQuote = (wire: string, max = 80) => quoted(toSampleText(wire.trim()), max);

/** The people and their verb, in singular or plural. */
function peopleWho(refs: readonly AutomationPersonRef[], names: AutomationNames, singular: string, plural: string) {
  const isOne = refs.length === 1 && refs.every(({ kind }) => kind !== "role" && kind !== "department");
  return `${joinList(refs.map((ref) => samplePerson(ref, names))) || "Nobody yet"} ${isOne ? singular : plural}`;
}

const LINES: Lines<ActionConfigs> = {
  "task.assign": ({ assignee }, names) => `${TASK} is assigned to ${samplePerson(assignee, names)}.`,
  "task.unassign": () => `${TASK} no longer has an assignee.`,
  "task.set_status": ({ status }) => `${TASK} moves to ${TASK_STATUS_LABELS[status]}.`,
  "task.set_priority": ({ priority }) => `${TASK} is set to ${TASK_PRIORITY_LABELS[priority]} priority.`,
  "task.set_due_date": (config) =>
    config.mode === "clear" ? `${TASK} no longer has a due date.` : `${TASK} becomes due in ${durationPhrase(config)}.`,
  "task.add_tag": ({ tag }) => `${TASK} gets the tag ${quoted(tag)}.`,
  "task.remove_tag": ({ tag }) => `The tag ${quoted(tag)} is removed from ${TASK}.`,
  "task.move_to_project": ({ projectId }, names) =>
    `${TASK} moves to ${projectId ? names.project(projectId) : "the project you pick"}.`,
  "task.create": ({ title, assignee }, names) =>
    `A new task ${sampleQuote(title)} is created${assignee ? `, assigned to ${samplePerson(assignee, names)}` : ""}.`,
  "task.create_subtask": ({ title }) => `${TASK} gets a subtask: ${sampleQuote(title)}.`,
  "task.add_comment": ({ body }) => `A comment appears on ${TASK}: ${sampleQuote(body)}`,
  "channel.post_message": ({ channelId, body }, names) =>
    `${channelId ? `#${names.channel(channelId)}` : "The channel you pick"} gets a message: ${sampleQuote(body)}`,
  "notification.send": ({ recipients, title }, names) =>
    `${peopleWho(recipients, names, "gets", "get")} a notification: ${sampleQuote(title)}`,
  "approval.request": ({ approvers }, names) => `${peopleWho(approvers, names, "is", "are")} asked to approve ${TASK}.`,
  "flow.delay": (config) => `Tarnivex waits ${durationPhrase(config)} before the next step.`,
  "discord.post"({ destinationId, useEmbed, message }, names) {
    const channel = destinationId ? names.discord(destinationId) : "The Discord channel you pick";
    return `${channel} gets ${useEmbed ? "an embed" : "a message"}: ${sampleQuote(message, 120)}`;
  },
  "webhook.send": () => "The event details are sent to your other app.",
};

export const previewEvent = <Kind extends AutomationTriggerKind>(
  trigger: TriggerOf<Kind>,
  names: AutomationNames,
): string => capitalize(EVENTS[trigger.kind](trigger.config, names));

export const previewActionLine = <Kind extends AutomationActionKind>(
  action: ActionOf<Kind>,
  names: AutomationNames,
): string => capitalize(LINES[action.kind](action.config, names));
