import type { ApprovalRequest } from "@shared/company/approvals";
import type { AutomationAction } from "@shared/company/automations/actions";
import type { AutomationRule } from "@shared/company/automations/rules";
import type { AutomationRun } from "@shared/company/automations/runs";
import { approvals } from "../domains/approvals";
import { automationRules, automationRuns } from "../domains/automations";
import { companyActivity, permissionOverrides } from "../domains/org-records";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, HARBOUR_CYCLES, JONAS, MAJA, PRIYA, SPRING_LAUNCH, TOMAS } from "./people";
import { findTaskNamed } from "./tasks";

interface SeedRule extends Pick<AutomationRule, "name" | "trigger"> {
  enabled?: boolean;
  actions: AutomationAction[];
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

const ACTIVITY = [
  { by: MAJA, day: -120, kind: "department_created", summary: "Maja Lindqvist created the department Operations" },
  { by: MAJA, day: -120, kind: "department_created", summary: "Maja Lindqvist created the department Marketing" },
  { by: TOMAS, day: -119, kind: "member_joined", summary: "Tomás Rivera joined the company" },
] as const;

interface SeedApproval extends Pick<ApprovalRequest, "title" | "description"> {
  by: string;
  task: string;
  day: number;
  approvers: string[];
  approved?: string[];
}

/** Enough of them for the list to have a second page. */
const SETTLED_APPROVALS = Array.from(
  { length: 30 },
  (_, index): SeedApproval => ({
    by: JONAS,
    task: "Order signs for the five docks",
    title: `Workshop order no. ${101 + index}`,
    description: null,
    day: -100 + 3 * index,
    approvers: [MAJA],
    approved: ["Go ahead."],
  }),
);

const APPROVALS: readonly SeedApproval[] = [
  ...SETTLED_APPROVALS,
  {
    by: PRIYA,
    task: "Pick the colour of the docks",
    title: "Docks in harbour blue",
    description: null,
    day: -8,
    approvers: [MAJA],
    approved: ["Blue it is."],
  },
  {
    by: MAJA,
    task: "Test the rental app on the quay",
    title: "Two test phones for the rental app",
    description: "We need one of each kind for the opening weekend.",
    day: -3,
    approvers: [PRIYA],
  },
  {
    by: JONAS,
    task: "Order signs for the five docks",
    title: "Signs for the five docks",
    description: "Nordsteel wants the order by the end of the week.",
    day: -1,
    approvers: [MAJA, PRIYA],
  },
];

interface Company {
  service: Service;
  rootTeamId: string;
  idOf: (email: string) => string;
  /** Where a record of this person is kept. */
  place: (email: string) => { owner: string; team: string };
}

export function seedCompany(service: Service): void {
  const rootTeamId = findTeamNamed(service, HARBOUR_CYCLES).id;
  const idOf = (email: string) => findPerson(service, email).id;
  const place = (email: string) => ({ owner: idOf(email), team: rootTeamId });

  const permissions = { createTeams: true, viewAllReports: true, approveRequests: true, inviteMembers: true };
  permissionOverrides.insert(service, place(MAJA), { orgRole: "org_manager", permissions });
  for (const { by, day, ...item } of ACTIVITY) {
    const occurredAt = pastDay(day, "11:00");
    companyActivity.insert(service, place(by), { ...item, rootTeamId, actorUserId: idOf(by), occurredAt });
  }
  for (const rule of RULES) {
    plantRule({ service, rootTeamId, idOf, place }, rule);
  }
  for (const approval of APPROVALS) {
    plantApproval({ service, rootTeamId, idOf, place }, approval);
  }
}

function plantRule({ service, rootTeamId, idOf, place }: Company, { runs = [], enabled = true, ...rule }: SeedRule) {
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
    const steps = rule.actions.map(({ kind }, index) => ({ index, kind, status, error, finishedAt: at }));
    const run = { ruleId, status, startedAt: at, finishedAt: at, errorMessage: error, subjectLabel, dryRun: false };
    automationRuns.insert(service, place(MAJA), { ...run, steps });
    const lastRun = { status, startedAt: at, error };
    automationRules.changeById(service, ruleId, { lastRun, updatedAt: written });
  }
}

function plantApproval({ service, rootTeamId, idOf, place }: Company, seed: SeedApproval) {
  const { by, task: title, day, approvers, approved = [], ...request } = seed;
  const task = findTaskNamed(service, title);
  const approverUserIds = approvers.map(idOf);
  const createdAt = pastDay(day, "16:40");
  const decidedAt = pastDay(day + 1, "09:20");
  approvals.insert(service, place(by), {
    ...request,
    rootTeamId,
    requesterUserId: idOf(by),
    subjectKind: "task",
    subjectId: task.id,
    subject: { kind: "task", id: task.id, title, meta: SPRING_LAUNCH, teamId: task.teamId ?? null, deleted: false },
    status: approved.length === approvers.length ? "approved" : "pending",
    approverUserIds,
    currentApproverIndex: 0,
    decisions: approved.map((comment, index) => {
      return { userId: approverUserIds[index], decision: "approved", comment, decidedAt };
    }),
    createdAt,
    updatedAt: approved.length > 0 ? decidedAt : createdAt,
  });
}
