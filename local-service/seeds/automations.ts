/*
 * Adds automation rules together with a history of their runs, written directly as records without
 * carrying out any action. The chat destinations come first, because a rule refers to one by its
 * id. Each rule is then stored before its runs, which need the rule's id, and every run also
 * updates the rule's summary of its last run. The people and teams must already exist.
 */
import type { AutomationRule } from "@shared/company/automations/rules";
import type { AutomationRun, AutomationRunStepStatus } from "@shared/company/automations/runs";
import { automationRules, automationRuns } from "../domains/automation-records";
import { discordDestinations } from "../domains/chat-destinations";
import { tasks } from "../domains/task-records";
import { userRef } from "../outside/accounts";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, findTeamNamed, HARBOUR_CYCLES, JONAS, MAJA, TOMAS } from "./people";

/**
 * The statuses belong to the rule's actions in the same order. The list is empty for a run that
 * ended before its first step. The last part holds what differs from run to run, such as the
 * reason for skipping.
 */
type SeedRun = [daysFromToday: number, subjectLabel: string, steps: AutomationRunStepStatus[], Partial<AutomationRun>];

/** Adds two rules. Both wait for the tag "warranty", so nothing else in the demonstration sets them off. */
export function seedAutomations(service: Service): void {
  const maja = findPerson(service, MAJA);
  const jonasId = findPerson(service, JONAS).id;
  const rootTeamId = findTeamNamed(service, HARBOUR_CYCLES).id;
  const place = { owner: maja.id, team: rootTeamId };
  const written = { createdAt: pastDay(-30, "10:30"), updatedAt: pastDay(-30, "10:30") };

  const connect = (name: string, channelName: string, enabled: boolean) =>
    discordDestinations.insert(service, place, {
      ...written,
      name,
      channelName,
      enabled,
      health: "active",
      webhookHint: "k7Tw",
      events: ["announcement.posted"],
      createdBy: userRef(maja),
    });
  const { id: destinationId } = connect("Suppliers", "warranty", true);
  connect("Winter crew", "winter", false);

  // Runs must be listed from the oldest to the newest, because each one overwrites `lastRun` and
  // the last in the list remains.
  function plant(rule: Pick<AutomationRule, "name" | "conditions" | "actions">, runs: readonly SeedRun[]) {
    const trigger = { kind: "task.tag_added", config: { tag: "warranty" } };
    const draft = { ...rule, ...written, trigger, enabled: true, rootTeamId, createdByUserId: maja.id };
    const { id: ruleId } = automationRules.insert(service, place, draft);
    for (const [day, subjectLabel, statuses, outcome] of runs) {
      const startedAt = pastDay(day, "14:10");
      const { status, errorMessage: error = null } = outcome;
      // A waiting run has no end yet. The others end at the moment they started, even those with a
      // delay among their steps.
      const finishedAt = status === "waiting" ? null : startedAt;
      // Each status gets its kind from the action with the same index, so there must not be more
      // statuses than actions. Inside this function, `status` is that of the step and hides the
      // one of the run, so the run's error appears only at a failed step.
      const steps = statuses.map((status, index) => ({
        index,
        kind: rule.actions[index]?.kind,
        status,
        error: status === "failed" ? error : null,
        finishedAt: status === "pending" || status === "waiting" ? null : startedAt,
      }));
      const run = { ruleId, subjectLabel, startedAt, finishedAt, steps, dryRun: false };
      // The outcome comes last and supplies the status, along with fields that only some runs
      // have, such as skipReason or resumeAt.
      automationRuns.insert(service, place, { ...run, ...outcome });
      // Passing `written` again keeps the rule's own dates at 30 days ago, although its runs are
      // more recent.
      automationRules.changeById(service, ruleId, { ...written, lastRun: { status, startedAt, error } });
    }
  }

  // The first two actions, the assignment and the delay, were carried out, but the run ended
  // before the comment.
  const interrupted: AutomationRunStepStatus[] = ["succeeded", "succeeded", "pending"];
  // The conditions ask for a task that isn't done and that either is urgent or high or has "brake"
  // in its title. The runs show different outcomes. The last one, for instance, started yesterday
  // and is in the delay of two days, so it resumes tomorrow at the same time.
  plant(
    {
      name: "Share out warranty claims",
      conditions: {
        match: "all",
        items: [
          { kind: "condition", field: "task.status", operator: "neq", value: "done" },
          {
            kind: "group",
            match: "any",
            conditions: [
              { kind: "condition", field: "task.priority", operator: "in", value: ["urgent", "high"] },
              { kind: "condition", field: "task.title", operator: "contains", value: "brake" },
            ],
          },
        ],
      },
      actions: [
        {
          kind: "task.assign",
          config: {
            assignee: { kind: "round_robin", userIds: [jonasId, findPerson(service, TOMAS).id] },
            skipIfAssigned: true,
          },
        },
        { kind: "flow.delay", config: { amount: 2, unit: "days" } },
        { kind: "task.add_comment", config: { body: "@{assignee} has the supplier answered?" } },
      ],
    },
    [
      [-20, "Cracked frame on bike 14", ["succeeded", "succeeded", "succeeded"], { status: "succeeded" }],
      [-16, "Loose bell on bike 3", [], { status: "skipped", skipReason: "conditions_not_met" }],
      [-13, "Brake lever on bike 27", interrupted, { status: "skipped", skipReason: "subject_deleted" }],
      [-9, "Battery of bike 41", interrupted, { status: "skipped", skipReason: "rule_disabled" }],
      [-6, "Brake cable on bike 8", [], { status: "skipped", skipReason: "loop_guard" }],
      [-1, "Motor of bike 52", ["skipped", "waiting", "pending"], { status: "waiting", resumeAt: inDays(1, "14:10") }],
    ],
  );
  // Without conditions, the tag alone is enough. Two of the claims from the first rule appear here
  // again, because both rules have the same trigger. The failed run passes its error on to its
  // step and to `lastRun`.
  plant(
    {
      name: "Tell the suppliers about warranty claims",
      conditions: null,
      actions: [{ kind: "discord.post", config: { destinationId, message: "Claim: {{task.title}}", useEmbed: true } }],
    },
    [
      [-9, "Battery of bike 41", ["succeeded"], { status: "succeeded" }],
      [-1, "Motor of bike 52", ["failed"], { status: "failed", errorMessage: "DISCORD_RATE_LIMITED" }],
    ],
  );

  const open = { visibility: "public", memberAccess: "edit", lifeContext: "business", position: 0 };
  const chore = { title: "Oil the chains", status: "todo", priority: "medium", assigneeId: jonasId };
  // This task names no tags and has no run in the history of either rule.
  tasks.insert(service, { owner: jonasId, team: findTeamNamed(service, "Operations").id }, { ...open, ...chore });
}
