/*
 * Holds what a run works with and turns a rule's references into people and texts. peopleFor
 * resolves a reference to user ids, and assigneeFor and fillIn build on it to pick one person or
 * to write out mentions. They read the occasion's current task, so their results reflect the steps
 * taken so far. The one thing written here is the round-robin count of a real run.
 */
import type { AutomationAssigneeRef, AutomationPersonRef } from "@shared/company/automations/people";
import type { AutomationRule } from "@shared/company/automations/rules";
import { readMention, replaceTokens } from "@shared/company/automations/tokens";
import { teamTaskHref } from "@shared/links/routes";
import { TASK_PRIORITY_LABELS, TASK_STATUS_LABELS } from "@shared/productivity/task-labels";
import type { Task } from "@shared/productivity/tasks";
import { accounts, nameOf } from "../accounts";
import { automationTurns } from "../domains/automation-records";
import { membershipOf } from "../domains/org-records";
import { projects } from "../domains/project-records";
import { teams } from "../domains/team-records";
import type { Service } from "../state";

/** The data of one run of a rule. */
export interface Occasion {
  service: Service;
  rule: AutomationRule;
  /** The task that triggered the run, with the changes of the steps so far. Null if the rule runs on a schedule. */
  task: Task | null;
  /**
   * The user whose change set off the run, or who is testing the rule. Stays the same after a
   * delay.
   */
  actorId: string;
  /**
   * When the run started or resumed. Steps take their times from it and not from the clock, so all
   * times of one pass agree.
   */
  now: Date;
  /** Whether this is a test run, which changes nothing and doesn't wait. */
  isDry: boolean;
}

const projectOf = ({ service, task }: Occasion) => projects.find(service, task?.projectId ?? "");

const usernameOf = (service: Service, userId: string) => accounts.find(service, userId)?.record.username ?? "";

/**
 * Returns an empty list if nobody fits, for example for the assignee of a task that has none.
 */
export function peopleFor(occasion: Occasion, ref: AutomationPersonRef): string[] {
  const { service, rule, task, actorId } = occasion;
  const team = teams.find(service, rule.rootTeamId)?.record ?? null;
  switch (ref.kind) {
    case "role":
      // Looks at the members of the root team alone. The empty id and path complete the caller
      // that membershipOf expects.
      return (team?.members ?? []).flatMap(({ userId }) => {
        const user = accounts.find(service, userId)?.record;
        return user && membershipOf({ service, user, team, id: "", path: {} }).orgRole === ref.role ? [userId] : [];
      });
    case "department":
      return (teams.find(service, ref.teamId)?.record.members ?? []).map(({ userId }) => userId);
    default: {
      // Covers the remaining kinds, each with one person at most. "mentioned" gives nobody, and
      // without a task so do the assignee, creator and project owner.
      const userId = {
        user: ref.kind === "user" ? ref.userId : null,
        assignee: task?.assigneeId,
        creator: task?.userId,
        actor: actorId,
        mentioned: null,
        project_owner: projectOf(occasion)?.owner,
      }[ref.kind];
      return userId && accounts.find(service, userId) ? [userId] : [];
    }
  }
}

/** Returns whom a step assigns. With "round_robin", each call in a real run moves on to the next user. */
export function assigneeFor(occasion: Occasion, ref: AutomationAssigneeRef): string | undefined {
  if (ref.kind !== "round_robin") {
    return peopleFor(occasion, ref)[0];
  }
  const { service, rule, isDry } = occasion;
  // Counted per rule, so several round-robin steps in one rule share the count.
  const taken = automationTurns.find(service, rule.id)?.record.taken ?? 0;
  // A test run reads the count without moving it, so it shows who would be next and leaves the
  // turn to the next real run.
  if (!isDry) {
    automationTurns.insert(service, { owner: "", team: null }, { id: rule.id, taken: taken + 1 });
  }
  // With three users and taken at 4, the index is 4 % 3 = 1, the second user. An empty list gives
  // undefined, which callers treat as nobody.
  return ref.userIds[taken % ref.userIds.length];
}

/**
 * Without a task, rule.name is the one variable. fillIn then replaces the others with nothing.
 */
function variablesOf(occasion: Occasion): Map<string, string | null> {
  const { service, rule, task, actorId } = occasion;
  return new Map(
    Object.entries({
      "rule.name": rule.name,
      ...(task && {
        "actor.name": nameOf(service, actorId),
        "actor.username": usernameOf(service, actorId),
        "task.title": task.title,
        "task.description": task.description,
        "task.status": TASK_STATUS_LABELS[task.status],
        "task.priority": TASK_PRIORITY_LABELS[task.priority],
        "task.due_date":
          task.dueDate && new Date(task.dueDate).toLocaleDateString("en-US", { month: "short", day: "numeric" }),
        "task.url": teamTaskHref(task.teamId ?? "", task.id),
        "task.tags": task.tags.join(", "),
        "task.assignee": task.assigneeId && nameOf(service, task.assigneeId),
        "task.creator": nameOf(service, task.userId),
        "task.project": projectOf(occasion)?.record.title ?? null,
      }),
    }),
  );
}

/** Replaces the variables and mentions in a text. Variables without a value become empty. */
export function fillIn(occasion: Occasion, text: string): string {
  // Built once per text from the current task, so a title changed by an earlier step appears in
  // its new form.
  const variables = variablesOf(occasion);
  return replaceTokens(text, {
    variable: (key) => variables.get(key) ?? "",
    mention(body) {
      const mention = readMention(body);
      const people = mention ? peopleFor(occasion, mention) : [];
      // One mention can stand for several people. A role held by two users becomes two usernames
      // with a space between them.
      return people.map((userId) => `@${usernameOf(occasion.service, userId)}`).join(" ");
    },
  }).trim();
}
