/*
 * Checks an automation draft against the shared schemas and gives at most one readable message for
 * each part that needs a change. Trigger, conditions and steps are checked one by one, then the
 * action list as a whole, and toIssues merges the findings so that the earliest message for a part
 * wins. Errors from a failed save take the same route: their field paths are mapped back to step
 * ids and merged into the same kind of map. Nothing here changes the draft.
 */
import {
  type AutomationAction,
  automationActionListSchema,
  automationActionSchema,
  TOO_MANY_WAITS,
  WAIT_AT_THE_END,
  WAITS_TOO_LONG,
} from "@shared/company/automations/actions";
import { automationActionAvailableForTrigger } from "@shared/company/automations/availability";
import { automationConditionGroupSchema } from "@shared/company/automations/conditions";
import { AUTOMATION_LIMITS } from "@shared/company/automations/limits";
import { type AutomationTrigger, automationTriggerSchema } from "@shared/company/automations/triggers";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getFieldErrors } from "@shared/errors/read-error";
import type { z } from "zod";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { AUTOMATION_ACTION_OPTIONS, AUTOMATION_TRIGGER_OPTIONS } from "./catalogue";
import { fitsTrigger, listConditions } from "./conditions";
import { type AutomationDraft, actionStepId, draftActions, type StepId } from "./draft";

/**
 * "name" is not a step in the builder. Checking a draft never reports it; it comes only from the
 * field errors of a failed save.
 */
type IssueId = StepId | "name";
type Problem = z.core.$ZodIssue;

/** One message for each part that has to be changed, in the order in which they are shown. */
export type Issues = ReadonlyMap<IssueId, string>;

const TOO_FEW_TURNS = "Pick at least two people to take turns";

/** Messages by kind and setting. */
const STEP_COPY: Readonly<Record<string, string>> = {
  "task.assign.assignee": TOO_FEW_TURNS,
  "task.create.assignee": TOO_FEW_TURNS,
  "task.add_tag.tag": "Type the tag to add",
  "task.remove_tag.tag": "Type the tag to remove",
  "task.move_to_project.projectId": "Pick a project to move it to",
  "task.create.title": "Give the new task a name",
  "task.create_subtask.title": "Give the subtask a name",
  "task.add_comment.body": "Write the comment",
  "channel.post_message.channelId": "Pick a channel to post in",
  "channel.post_message.body": "Write the message to post",
  "notification.send.recipients": "Pick who should be notified",
  "notification.send.title": "Write what the notification says",
  "approval.request.approvers": "Pick who should approve",
  "flow.delay.amount": "Pick how long to wait",
  "webhook.send.url": "Enter a web address that starts with https://",
  "discord.post.destinationId": "Pick a Discord channel to post in",
  "discord.post.message": "Write the message to post",
  "task.due_soon.hoursBefore": "Pick how many hours before the due date",
  "github.pull_request_merged.repoFullName": "Use the owner/name format, like acme/web",
  "mention.created.sources": "Pick where mentions count",
  "schedule.recurring.weekdays": "Pick at least one day",
  "schedule.recurring.dayOfMonth": "Pick a day of the month",
  "schedule.recurring.time": "Pick a time",
  "schedule.recurring.timezone": "Pick a time zone",
};

/**
 * Keyed by the message the list schema reports, since these problems concern several steps and
 * have no setting to look up. The 3 and the 30 are plain text, not read from AUTOMATION_LIMITS, so
 * they don't follow a changed limit.
 */
const LIST_ISSUE_COPY: Readonly<Record<string, string>> = {
  [WAIT_AT_THE_END]: "Add an action after the wait, or remove the wait",
  [TOO_MANY_WAITS]: "A rule can wait at most 3 times. Remove a wait",
  [WAITS_TOO_LONG]: "Waits add up to more than 30 days. Shorten one",
};

/** Replaces the schema library's message with one for users. */
function friendlyIssue(problem: Problem): string {
  const isBound = problem.code === "too_small" || problem.code === "too_big";
  // Custom checks carry a message of their own, which is passed on unchanged.
  if (problem.code === "custom") {
    return problem.message;
  }
  if (isBound && (problem.origin === "number" || problem.origin === "int")) {
    // Only the days before or after a due date have no message of their own.
    return t("Enter a number from {{min}} to {{max}}", { min: 0, max: AUTOMATION_LIMITS.dueAmount });
  }
  if (problem.code === "too_small") {
    // too_small covers both lists and texts: a list with too few entries asks for another one,
    // while a text that is too short asks to be filled in.
    return problem.origin === "array" ? t("Add at least one") : t("Fill this in");
  }
  if (problem.code === "invalid_format" && problem.format === "guid") {
    return t("Pick one");
  }
  return problem.code === "invalid_format" && problem.format === "url"
    ? "Enter a full https:// address"
    : t("Check this step");
}

function stepIssueCopy(kind: string, problem: Problem | undefined): string | undefined {
  // Has to come before the STEP_COPY lookup. Those messages assume a missing value, so a comment
  // that is too long would otherwise be told "Write the comment".
  if (problem?.code === "too_big" && problem.origin === "string") {
    const { maximum } = problem;
    return kind === "discord.post"
      ? `Shorten the message to ${maximum} characters or fewer`
      : t("Shorten the text to {{maximum}} characters or fewer", { maximum });
  }
  // Paths look like ["config", "body"], so the second part is the setting: kind "task.add_comment"
  // gives the key "task.add_comment.body". A problem deeper inside a setting, such as one
  // recipient in a list, still finds that setting's message. Without a second part the key matches
  // nothing and friendlyIssue answers.
  return problem && (STEP_COPY[`${kind}.${String(problem.path[1])}`] ?? friendlyIssue(problem));
}

const findTriggerIssue = (trigger: AutomationTrigger | null) =>
  trigger
    ? stepIssueCopy(trigger.kind, automationTriggerSchema.safeParse(trigger).error?.issues[0])
    : "Pick what starts this automation";

function findConditionsIssue({ conditions, trigger }: AutomationDraft): string | undefined {
  const problem = conditions && automationConditionGroupSchema.safeParse(conditions).error?.issues[0];
  if (!problem) {
    // Reached when there are no conditions or the schema accepts them. Whether a filter suits the
    // trigger is a separate question, and it is skipped until a trigger has been picked.
    const fits = !trigger || listConditions(conditions).every(fitsTrigger(trigger.kind));
    return fits ? undefined : t("One filter doesn't fit this trigger. Remove it.");
  }
  // The last part of the path is the setting at fault, however deeply the filter is nested in
  // groups.
  if (problem.path.at(-1) === "value") {
    return t("Finish each filter: pick what to compare against");
  }
  if (problem.path.at(-1) === "operator") {
    return t("Pick how to compare in each filter");
  }
  // If an "or" group is too long, the schema reports that it is neither a filter nor a group.
  const excess = (problem.code === "invalid_union" ? problem.errors.flat() : [problem]).find(
    (one) => one.code === "too_big",
  );
  // The union's error lists are flattened to find the size problem hidden in one of its branches,
  // so the person sees the actual limit instead of a general message.
  return excess ? t("Use at most {{maximum}} filters in a group", { maximum: excess.maximum }) : friendlyIssue(problem);
}

function findActionIssue(action: AutomationAction, trigger: AutomationTrigger | null): string | undefined {
  const misfit =
    trigger && !automationActionAvailableForTrigger(action.kind, trigger.kind)
      ? `“${AUTOMATION_ACTION_OPTIONS[action.kind].label}” doesn't work with “${AUTOMATION_TRIGGER_OPTIONS[trigger.kind].label}”. Remove this step.`
      : undefined;
  // A problem in the step's own settings is shown before the mismatch with the trigger; once the
  // settings are valid, the mismatch appears.
  return stepIssueCopy(action.kind, automationActionSchema.safeParse(action).error?.issues[0]) ?? misfit;
}

type Finding = readonly [IssueId | undefined, string | undefined];

function findListIssue(draft: AutomationDraft): Finding {
  const problems = automationActionListSchema.safeParse(draftActions(draft)).error?.issues;
  // A path with no parts concerns the whole list, and one with a single part concerns a whole
  // step. Longer paths point into a step's settings, which findActionIssue already covers.
  const problem = problems?.find(({ path }) => path.length <= 1);
  // The index comes from the action list but is used on the steps, so both must keep the same
  // order. A path of [1] selects the second step; an empty path becomes -1, which at() reads as
  // the last step. With no steps the id is undefined, and toIssues drops the finding.
  const step = draft.steps.at(Number(problem?.path[0] ?? -1));
  return [step && actionStepId(step.key), problem && (LIST_ISSUE_COPY[problem.message] ?? friendlyIssue(problem))];
}

/** Keeps the first message for each part. */
function toIssues(findings: readonly Finding[]): Issues {
  const issues = new Map<IssueId, string>();
  for (const [id, message] of findings) {
    if (id && message && !issues.has(id)) {
      issues.set(id, message);
    }
  }
  return issues;
}

/**
 * The order matters: a map keeps the order of insertion, and the list check comes last so that a
 * step's own message wins over one about waits.
 */
export const validateAutomationDraft = (draft: AutomationDraft): Issues =>
  toIssues([
    ["trigger", findTriggerIssue(draft.trigger)],
    ["conditions", findConditionsIssue(draft)],
    ...draft.steps.map(({ key, action }): Finding => [actionStepId(key), findActionIssue(action, draft.trigger)]),
    findListIssue(draft),
  ]);

export const firstIssueStep = (issues: Issues): StepId | undefined => [...issues.keys()].find((id) => id !== "name");

function stepIdForErrorPath(path: string, { steps }: AutomationDraft): IssueId | undefined {
  const [first, index] = path.split(".");
  // "actions.2.config.title" leads to the third step of the draft that was sent, and its key still
  // identifies that step if the steps have been reordered since. An index outside the list gives
  // undefined, so that message isn't tied to any part.
  const step = first === "actions" ? steps[Number(index)] : undefined;
  return first === "name" || first === "trigger" || first === "conditions" ? first : step && actionStepId(step.key);
}

/** `sent` is the draft that was sent, because the service refers to steps by their number. */
export function resolveAutomationSaveError(failure: unknown, sent: AutomationDraft) {
  // A failure without field details, such as a lost connection, gives no entries, so the result
  // has only the general message and an empty map.
  const fields = Object.entries(getFieldErrors(normalizeAuthIpcError(failure).details) ?? {});
  return {
    message: resolveErrorMessage(failure, "Could not save this automation."),
    issues: toIssues(fields.map(([path, [message]]) => [stepIdForErrorPath(path, sent), message])),
  };
}
