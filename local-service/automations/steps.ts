/*
 * Carries out the single steps of a rule. takeStep picks the handler for the action's kind from
 * STEPS, and the handler returns an outcome that proceed stores or acts on. Changes to the
 * triggering task go through editTask, which also puts the new task into the occasion for the
 * steps that follow. Creating tasks, posting messages and sending notifications go through write.
 * Both helpers hold back the effect in a test run but still report what would have happened.
 */
import type { AutomationAction, AutomationActionKind } from "@shared/company/automations/actions";
import type { AutomationPersonRef } from "@shared/company/automations/people";
import { createTaskRequestSchema, type Task } from "@shared/productivity/tasks";
import { nameOf } from "../accounts";
import { discordDestinations } from "../domains/chat-destinations";
import { announceMessage } from "../domains/message-notices";
import { notify } from "../domains/notifications";
import { projects } from "../domains/project-records";
import { completion, tasks } from "../domains/task-records";
import { chainOf } from "../domains/team-people";
import { channels, messages } from "../domains/team-records";
import { newId } from "../ids";
import { mentionsIn } from "../mentions";
import { assigneeFor, fillIn, type Occasion, peopleFor } from "./occasion";
import { isSameText } from "./triggers";

const HOUR_MS = 3_600_000;
/**
 * Hours per unit, so 2 weeks are 2 * 168 = 336 hours.
 */
const HOURS = { hours: 1, days: 24, weeks: 168 };

/**
 * proceed uses the texts directly as the status of the step. An object marks a failure and ends
 * the run.
 */
export type Outcome = "succeeded" | "skipped" | "waiting" | { error: string };

/**
 * Pairs each kind with the config of its action, so that STEPS doesn't compile if a kind lacks a
 * handler.
 */
type Configs = { [Action in AutomationAction as Action["kind"]]: Action["config"] };
type Steps = { [Kind in AutomationActionKind]: (occasion: Occasion, config: Configs[Kind]) => Outcome };

/**
 * Adds fixed hours to the time of the run. A day is 24 hours, whatever the calendar does.
 */
const later = ({ now }: Occasion, hours: number) => new Date(now.getTime() + hours * HOUR_MS).toISOString();

const everybodyOf = (occasion: Occasion, refs: readonly AutomationPersonRef[]) =>
  refs.flatMap((ref) => peopleFor(occasion, ref));

/** Rules must not change another company's data, whatever ids they contain. */
const isInCompany = ({ service, rule }: Occasion, teamId: string | null | undefined) =>
  chainOf(service, teamId ?? "").at(-1)?.id === rule.rootTeamId;

const NO_PROJECT = { error: "The project no longer exists" };

/**
 * A project of another company counts as missing, so both cases end in the same error.
 */
const hasProject = (occasion: Occasion, projectId: string) =>
  isInCompany(occasion, projects.find(occasion.service, projectId)?.team);

/**
 * Effects belong inside `act`. Code outside it also runs in tests.
 */
function write({ isDry }: Occasion, act: () => unknown): Outcome {
  if (!isDry) {
    act();
  }
  return "succeeded";
}

/** Checks the changes to a task, because the texts of a rule may be longer than those of a task. */
function findMisfit(fields: Partial<Task>): Outcome | undefined {
  // partial() limits the check to the fields that are given. Of several problems, the first is
  // reported.
  const problem = createTaskRequestSchema.partial().safeParse(fields).error?.issues[0];
  return problem && { error: `A task can’t take this value for its ${String(problem.path[0])}` };
}

/** Skips the step if `change` returns nothing, for example because there is nobody to assign. */
function editTask(occasion: Occasion, change: (task: Task) => Partial<Task> | undefined): Outcome {
  const { service, task } = occasion;
  // `change` also runs in a test, so it must not write anything itself unless it checks isDry, as
  // assigneeFor does.
  const changes = task && change(task);
  if (!task || !changes) {
    return "skipped";
  }
  const misfit = findMisfit(changes);
  if (!misfit) {
    // Later steps build on this task. Adding the tags "a" and "b" in two steps gives [a] and then
    // [a, b]. With the old task, the second step would write back [b]. A test run merges the
    // changes into a copy instead of storing them.
    occasion.task = occasion.isDry ? { ...task, ...changes } : tasks.changeById(service, task.id, changes);
  }
  return misfit ?? "succeeded";
}

const STEPS: Steps = {
  "task.assign": (occasion, { assignee, skipIfAssigned }) =>
    editTask(occasion, (task) => {
      // Checks skipIfAssigned first, so that a skipped step doesn't use up a round-robin turn.
      const assigneeId = skipIfAssigned && task.assigneeId ? undefined : assigneeFor(occasion, assignee);
      return assigneeId ? { assigneeId } : undefined;
    }),
  "task.unassign": (occasion) => editTask(occasion, () => ({ assigneeId: null })),
  "task.set_status": (occasion, { status }) =>
    editTask(occasion, (task) => ({ status, ...completion(occasion.rule.createdByUserId, task.status, status) })),
  "task.set_priority": (occasion, { priority }) => editTask(occasion, () => ({ priority })),
  "task.set_due_date": (occasion, config) =>
    editTask(occasion, () => ({
      dueDate: config.mode === "clear" ? null : later(occasion, config.amount * HOURS[config.unit]),
    })),
  "task.add_tag": (occasion, { tag }) =>
    editTask(occasion, ({ tags }) => ({ tags: tags.some((one) => isSameText(one, tag)) ? tags : [...tags, tag] })),
  "task.remove_tag": (occasion, { tag }) =>
    editTask(occasion, ({ tags }) => ({ tags: tags.filter((one) => !isSameText(one, tag)) })),
  "task.move_to_project": (occasion, { projectId }) =>
    hasProject(occasion, projectId) ? editTask(occasion, () => ({ projectId })) : NO_PROJECT,

  "task.create"(occasion, config) {
    const { service, rule, task } = occasion;
    // Without a teamId in the config, the new task goes to the department of the triggering task,
    // or to the root team if there is none.
    const { teamId = task?.teamId ?? rule.rootTeamId, projectId, assignee, priority = "medium", dueInDays } = config;
    // Comes after the default is applied, so it covers the task's own department as well as one
    // named in the rule.
    if (!isInCompany(occasion, teamId)) {
      return { error: "The department no longer exists" };
    }
    if (projectId && !hasProject(occasion, projectId)) {
      return NO_PROJECT;
    }
    // Filled in before the check below, because variables can make a short template too long for a
    // task.
    const texts = { title: fillIn(occasion, config.title), description: fillIn(occasion, config.description ?? "") };
    // The new task belongs to the creator of the rule, not to the person who set it off.
    const place = { owner: rule.createdByUserId, team: teamId };
    const plain = { lifeContext: "business", status: "todo", visibility: "public", memberAccess: "edit", position: 0 };
    // Compares with undefined because 0 is a valid value, which makes the task due at the time of
    // the run. 3 days become 72 hours.
    const dueDate = dueInDays === undefined ? null : later(occasion, dueInDays * HOURS.days);
    return (
      findMisfit(texts) ??
      write(occasion, () => {
        // Chosen inside write, so that a round-robin turn is used up only when the checks have
        // passed and the run is real.
        const assigneeId = assignee && assigneeFor(occasion, assignee);
        tasks.insert(service, place, { ...plain, ...texts, projectId, priority, dueDate, assigneeId });
      })
    );
  },

  "task.create_subtask": (occasion, { title }) =>
    editTask(occasion, ({ subtasks }) => {
      // One above the highest order, not the number of subtasks: orders 0 and 3 give 4. The -1
      // makes the first subtask 0.
      const order = Math.max(-1, ...subtasks.map((subtask) => subtask.order)) + 1;
      return { subtasks: [...subtasks, { id: newId(), text: fillIn(occasion, title), done: false, order }] };
    }),

  "task.add_comment": (occasion, { body }) =>
    editTask(occasion, ({ comments, teamId }) => {
      const { service, rule, now } = occasion;
      // Mentions are looked up in the filled-in text, where they have become usernames.
      const text = fillIn(occasion, body);
      const author = { authorId: rule.createdByUserId, authorName: nameOf(service, rule.createdByUserId) };
      const comment = { id: newId(), ...author, text, mentions: mentionsIn(service, teamId, text) };
      // A text that is blank after filling in adds no comment, and the step counts as skipped.
      return text ? { comments: [...comments, { ...comment, createdAt: now.toISOString() }] } : undefined;
    }),

  "channel.post_message"(occasion, { channelId, body }) {
    const { service, rule } = occasion;
    const channel = channels.find(service, channelId)?.record;
    // A channel of another company gets the same error as a missing one.
    if (!channel || !isInCompany(occasion, channel.teamId)) {
      return { error: "The channel no longer exists" };
    }
    const text = fillIn(occasion, body);
    const place = { owner: rule.createdByUserId, team: channel.teamId };
    const draft = { channelId, text, authorId: place.owner, mentions: mentionsIn(service, place.team, text) };
    // The message is stored first, because the announcement takes the stored message.
    return text
      ? write(occasion, () => announceMessage(service, channel, messages.insert(service, place, draft)))
      : "skipped";
  },

  "notification.send"(occasion, { recipients, title, body = "" }) {
    const to = everybodyOf(occasion, recipients);
    const notice = { type: "system", title: fillIn(occasion, title), body: fillIn(occasion, body) } as const;
    return to.length > 0 ? write(occasion, () => notify(occasion.service, { to }, notice)) : "skipped";
  },

  "flow.delay": ({ isDry }) => (isDry ? "succeeded" : "waiting"),

  // The local service only checks whether these three steps could succeed. It doesn't send anything.
  "approval.request": (occasion, { approvers }) =>
    everybodyOf(occasion, approvers).length > 0 ? "succeeded" : "skipped",
  "discord.post"({ service, rule }, { destinationId }) {
    const destination = discordDestinations.find(service, destinationId);
    // The destination must belong to the root team itself. A missing one fails here too, since
    // undefined differs from any team id.
    if (destination?.team !== rule.rootTeamId) {
      return { error: "DISCORD_DESTINATION_NOT_FOUND" };
    }
    return destination.record.enabled ? "succeeded" : { error: "DISCORD_DESTINATION_PAUSED" };
  },
  "webhook.send"(_occasion, { url }) {
    const { hostname } = new URL(url);
    // Names under .invalid are reserved and don't resolve, so they stand for an unreachable host.
    // Other hosts count as reached without a request.
    return hostname.endsWith(".invalid") ? { error: `Could not reach ${hostname}` } : "succeeded";
  },
};

/**
 * Kind ties the config to the kind, so that the handler found in STEPS accepts it without a cast.
 */
export const takeStep = <Kind extends AutomationActionKind>(
  occasion: Occasion,
  { kind, config }: { kind: Kind; config: Configs[Kind] },
): Outcome => STEPS[kind](occasion, config);
