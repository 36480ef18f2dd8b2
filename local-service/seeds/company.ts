/*
 * Gives Maja a permission override, plants a table of automation rules with their past runs, and
 * then hands over to `seedApprovals`. The table holds only what differs between rules, and
 * `plantRule` adds owner, team and times before it stores each rule and its runs. Maja and the
 * root team must exist first, because their ids are looked up at the start and go into the records
 * written here.
 */
import type { AutomationAction } from "@shared/company/automations/actions";
import type { AutomationRule } from "@shared/company/automations/rules";
import type { AutomationRun } from "@shared/company/automations/runs";
import { automationRules, automationRuns } from "../domains/automation-records";
import { permissionOverrides } from "../domains/org-records";
import type { Service } from "../state";
import { seedApprovals } from "./company-approvals";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, HARBOUR_CYCLES, MAJA } from "./people";

interface SeedRule extends Pick<AutomationRule, "name" | "trigger"> {
  enabled?: boolean;
  actions: AutomationAction[];
  /**
   * The days are negative for the past. A run with a `failure` text is stored as failed, and one
   * without it as succeeded. List the oldest run first, because the last one listed becomes the
   * rule's `lastRun`.
   */
  runs?: [daysFromToday: number, subjectLabel: string, failure?: string][];
}

const RULES: readonly SeedRule[] = [
  {
    name: "Plan the week on Monday morning",
    trigger: {
      kind: "schedule.recurring",
      config: { frequency: "weekly", time: "08:00", timezone: "Europe/Stockholm", weekdays: [1] },
    },
    actions: [{ kind: "task.create", config: { title: "Plan the week in the workshop", dueInDays: 0 } }],
    runs: [
      [-10, "Plan the week on Monday morning"],
      [-3, "Plan the week on Monday morning"],
    ],
  },
  {
    name: "Tell whoever asked when a task is done",
    enabled: false,
    trigger: { kind: "task.completed", config: {} },
    actions: [
      {
        kind: "notification.send",
        config: { recipients: [{ kind: "creator" }], title: "{{task.title}} is done", body: "Thank {{actor.name}}!" },
      },
    ],
    runs: [
      [-6, "Pick the colour of the docks"],
      [-4, "Order new price tags", "The creator’s account no longer exists"],
      [-2, "Sign the lease for the quay kiosk"],
    ],
  },
  {
    name: "Ask Maja before anything urgent starts",
    enabled: false,
    trigger: { kind: "task.priority_changed", config: { toPriority: "urgent" } },
    actions: [{ kind: "approval.request", config: { approvers: [{ kind: "role", role: "org_admin" }] } }],
  },
];

interface Company {
  service: Service;
  rootTeamId: string;
  idOf: (email: string) => string;
  /** Returns the owner and team for a record of this person. */
  place: (email: string) => { owner: string; team: string };
}

export function seedCompany(service: Service): void {
  const rootTeamId = findTeamNamed(service, HARBOUR_CYCLES).id;
  const idOf = (email: string) => findPerson(service, email).id;
  // The team is the root team whoever the person is; only the owner depends on the email.
  const place = (email: string) => ({ owner: idOf(email), team: rootTeamId });

  const permissions = { createTeams: true, viewAllReports: true, approveRequests: true, inviteMembers: true };
  // The override names no user in its own fields. Only the owner from `place(MAJA)` ties it to
  // her.
  permissionOverrides.insert(service, place(MAJA), { orgRole: "org_manager", permissions });
  for (const rule of RULES) {
    plantRule({ service, rootTeamId, idOf, place }, rule);
  }
  seedApprovals(service);
}

/**
 * Taking `runs` and `enabled` out of the seed leaves name, trigger and actions in `rule`, so the
 * run list doesn't end up in the stored rule.
 */
function plantRule({ service, rootTeamId, idOf, place }: Company, { runs = [], enabled = true, ...rule }: SeedRule) {
  // Forty days ago is before the oldest run in the table, at -10, so no run is older than its
  // rule.
  const written = pastDay(-40, "10:30");
  const { id: ruleId } = automationRules.insert(service, place(MAJA), {
    ...rule,
    enabled,
    rootTeamId,
    createdByUserId: idOf(MAJA),
    createdAt: written,
    updatedAt: written,
  });
  for (const [day, subjectLabel, error = null] of runs) {
    const at = pastDay(day, "08:00");
    const status: AutomationRun["status"] = error ? "failed" : "succeeded";
    // Each step takes over the status and error of the whole run, so a failed run shows all its
    // steps as failed.
    const steps = rule.actions.map(({ kind }, index) => ({ index, kind, status, error, finishedAt: at }));
    const run = { ruleId, status, startedAt: at, finishedAt: at, errorMessage: error, subjectLabel, dryRun: false };
    automationRuns.insert(service, place(MAJA), { ...run, steps });
    // Each pass overwrites `lastRun`. The second rule fails at -4 but ends with the success at -2.
    const lastRun = { status, startedAt: at, error };
    automationRules.changeById(service, ruleId, { lastRun, updatedAt: written });
  }
}
