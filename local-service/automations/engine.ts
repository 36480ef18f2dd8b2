/*
 * Runs automation rules for tasks and records how each run went. A real run goes from
 * fireTaskRules through start and proceed to keep, which stores the run, updates the rule's last
 * result and, if a delay stopped the run, stores a wait. resumeWaitingRuns later takes up that
 * wait and sends the same run through proceed and keep again. testRule ends after start, so a
 * trial run doesn't reach keep. The steps of a run share one occasion, whose task is replaced as
 * steps change it.
 */
import { type AutomationAction, delayMinutes } from "@shared/company/automations/actions";
import { automationActionAvailableForTrigger } from "@shared/company/automations/availability";
import type { AutomationRule } from "@shared/company/automations/rules";
import type { AutomationRun } from "@shared/company/automations/runs";
import type { Task } from "@shared/productivity/tasks";
import { automationRules, automationRuns, automationWaits } from "../domains/automation-records";
import { notify } from "../domains/notifications";
import { tasks } from "../domains/task-records";
import { chainOf, subtreeOf } from "../domains/team-people";
import { newId } from "../ids";
import { readerIn } from "../records";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import type { Service } from "../state";
import { passesFilters } from "./filters";
import type { Occasion } from "./occasion";
import { takeStep } from "./steps";
import { fires } from "./triggers";

const MINUTE_MS = 60_000;

/** Runs the company's rules whose trigger fits a changed task. `before` is null for a new task. */
export function fireTaskRules({ service, user }: Caller, before: Task | null, changed: Task): void {
  // The last link of the chain is the company's root team. Without a chain this is undefined,
  // which matches no rule's rootTeamId.
  const companyId = chainOf(service, changed.teamId ?? "").at(-1)?.id;
  for (const { record: rule } of automationRules.all(service)) {
    if (rule.rootTeamId === companyId && rule.enabled && fires(rule.trigger, before, changed)) {
      // Read again for each rule, because the steps of an earlier rule may have changed the task.
      // The trigger is still compared with `changed`, the state that set off this call.
      const task = tasks.find(service, changed.id)?.record ?? changed;
      const occasion = { service, rule, task, actorId: user.id, now: new Date(), isDry: false };
      keep(occasion, start(occasion), rule.actions);
    }
  }
}

/** Tries out a rule. The run changes nothing, doesn't wait and isn't stored. */
export function testRule({ service, user }: Caller, rule: AutomationRule): AutomationRun {
  // Tasks of departments count too, not just those of the root team.
  const teamIds = new Set([rule.rootTeamId, ...subtreeOf(service, rule.rootTeamId).map(({ id }) => id)]);
  // A function, so that the search runs only for triggers that come with a task. It leaves out
  // tasks the tester can't read.
  const newestTask = () =>
    tasks
      .all(service)
      .filter((row) => teamIds.has(row.team ?? "") && tasks.isReadable(row, readerIn(service, row.team, user.id)))
      .map(({ record }) => record)
      .sort((one, other) => one.createdAt.localeCompare(other.createdAt))
      .at(-1);
  const { kind } = rule.trigger;
  // Setting a status needs a task, so its availability tells whether this trigger provides one.
  const hasTask = automationActionAvailableForTrigger("task.set_status", kind);
  const task =
    kind === "schedule.recurring" ? null : (hasTask && newestTask()) || refuse(422, "AUTOMATION_TEST_NO_SUBJECT");
  return start({ service, rule, task, actorId: user.id, now: new Date(), isDry: true });
}

/**
 * Goes on with the runs whose delay is over. A wait has the same id as its run, which is how the
 * two are matched.
 */
export function resumeWaitingRuns(service: Service, now: Date): void {
  for (const wait of automationWaits.all(service)) {
    const { id, taskId, actorId, actions } = wait.record;
    const run = automationRuns.find(service, id)?.record;
    const rule = automationRules.find(service, run?.ruleId ?? "")?.record;
    // A run that is due exactly now goes on. A wait whose run is gone isn't held back here, so
    // that it gets removed below.
    if (run?.resumeAt && new Date(run.resumeAt) > now) {
      continue;
    }
    // Must come before keep, which stores a new wait under the same id if the remaining steps
    // reach another delay.
    automationWaits.remove(service, wait);
    if (run && rule) {
      const task = tasks.find(service, taskId)?.record ?? null;
      const occasion = { service, rule, task, actorId, now, isDry: false };
      const finishedAt = now.toISOString();
      // Closes the delay step, so that proceed starts with the one after it: succeeded, waiting,
      // pending becomes succeeded, succeeded, pending.
      const steps = run.steps.map((step) =>
        step.status === "waiting" ? { ...step, status: "succeeded" as const, finishedAt } : step,
      );
      const woken = { ...run, steps, resumeAt: null };
      // A deleted task takes precedence over a disabled rule. Either one ends the run, and its
      // remaining steps stay pending.
      const skipReason = !task ? "subject_deleted" : rule.enabled ? null : "rule_disabled";
      const ended = { ...woken, status: "skipped", skipReason, finishedAt } as const;
      // Uses the actions kept with the wait and not those of the rule, because step.index refers
      // to the list the run started with.
      keep(occasion, skipReason ? ended : proceed(occasion, woken, actions), actions);
    }
  }
}

function start(occasion: Occasion): AutomationRun {
  const { rule, task, now, isDry } = occasion;
  const startedAt = now.toISOString();
  // The status and finishedAt set here last only if the conditions fail. Otherwise proceed
  // overwrites them.
  const run = {
    id: newId(),
    ruleId: rule.id,
    status: "skipped" as const,
    startedAt,
    finishedAt: startedAt,
    errorMessage: null,
    subjectLabel: task?.title ?? rule.name,
    skipReason: null,
    resumeAt: null,
    dryRun: isDry,
  };
  // Conditions are checked once, at the start. A run that resumes after a delay doesn't check them
  // again.
  if (!passesFilters(rule.conditions, task, now)) {
    return { ...run, skipReason: "conditions_not_met", steps: [] };
  }
  const pending = { status: "pending", error: null, finishedAt: null } as const;
  const steps = rule.actions.map(({ kind }, index) => ({ index, kind, ...pending }));
  return proceed(occasion, { ...run, steps }, rule.actions);
}

/** Runs the pending steps of a rule until one fails or has to wait. */
function proceed(occasion: Occasion, run: AutomationRun, actions: readonly AutomationAction[]): AutomationRun {
  const finishedAt = occasion.now.toISOString();
  // Copied because the loop writes to the steps, and those of a resumed run are partly the objects
  // of the stored run.
  const steps = structuredClone(run.steps);
  for (const step of steps) {
    const action = actions[step.index];
    // Passes over steps that were finished before a delay.
    if (!action || step.status !== "pending") {
      continue;
    }
    const outcome = takeStep(occasion, action);
    // An object means failure. The steps after it stay pending.
    if (typeof outcome === "object") {
      Object.assign(step, { status: "failed", error: outcome.error, finishedAt });
      return { ...run, steps, status: "failed", errorMessage: outcome.error, finishedAt };
    }
    step.status = outcome;
    if (outcome === "waiting" && action.kind === "flow.delay") {
      const waitMs = delayMinutes(action.config.amount, action.config.unit) * MINUTE_MS;
      // For 90 minutes from 10:00, waitMs is 90 * 60_000 = 5_400_000 and resumeAt is 11:30.
      const resumeAt = new Date(occasion.now.getTime() + waitMs).toISOString();
      return { ...run, steps, status: "waiting", resumeAt, finishedAt: null };
    }
    step.finishedAt = finishedAt;
  }
  // Skipped steps don't count against the run.
  return { ...run, steps, status: "succeeded", finishedAt };
}

function keep({ service, rule, task, actorId }: Occasion, run: AutomationRun, actions: AutomationAction[]): void {
  const { id: ruleId, rootTeamId, createdByUserId, updatedAt } = rule;
  const { status, startedAt, errorMessage: error } = run;
  const place = { owner: createdByUserId, team: rootTeamId };
  automationRuns.insert(service, place, run);
  // A resumed run keeps its first startedAt. If it began at 10:00 and another began at 11:00, its
  // late result doesn't replace the newer one. Equal times pass, so that a run can replace its own
  // "waiting" entry.
  if (startedAt >= (rule.lastRun?.startedAt ?? "")) {
    // Passes the old updatedAt along, so that a run doesn't look like an edit of the rule.
    automationRules.changeById(service, ruleId, { lastRun: { status, startedAt, error }, updatedAt });
  }
  if (status === "waiting") {
    automationWaits.insert(service, place, { id: run.id, taskId: task?.id, actorId, actions });
  }
  if (status === "failed") {
    const notice = { title: "Automation failed", body: rule.name, metadata: { rootTeamId, ruleId } };
    notify(service, { to: [createdByUserId] }, { type: "automation_failed", ...notice });
  }
}
