import { automationsApi } from "@shared/api/automations";
import { tasksApi } from "@shared/api/tasks";
import type { AutomationCondition } from "@shared/company/automations/conditions";
import type { CreateAutomationRuleRequest } from "@shared/company/automations/rules";
import type { AutomationTrigger } from "@shared/company/automations/triggers";
import type { Task } from "@shared/productivity/tasks";
import { afterAll, afterEach, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { automationRules } from "../domains/automation-records";
import { notifications } from "../domains/notifications";
import { tasks } from "../domains/task-records";
import { runMinute } from "../minute-timer";
import { findPerson, findTeamNamed, HARBOUR_CYCLES, JONAS, MAJA, TOMAS } from "../seeds/people";
import { findTaskNamed } from "../seeds/tasks";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";
import { passesFilters } from "./filters";
import { fires } from "./triggers";

let running: RunningService;
let company: string;

beforeAll(async () => {
  running = await startService();
  company = findTeamNamed(running.service, HARBOUR_CYCLES).id;
});
afterEach(() => {
  for (const row of automationRules.all(running.service)) {
    automationRules.remove(running.service, row);
  }
});
afterAll(() => running.stop());

const maja = () => createApiClient(automationsApi, signedInAs(running, MAJA));
const chore = () => findTaskNamed(running.service, "Oil the chains");
const idOf = (email: string) => findPerson(running.service, email).id;
const stored = ({ id }: Task) => tasks.find(running.service, id)?.record;
const runsOf = async ({ id }: { id: string }) => (await maja().listRuns(company, id)).items;
const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000);

const onNewTasks = (actions: CreateAutomationRuleRequest["actions"], more: Partial<CreateAutomationRuleRequest> = {}) =>
  maja().createRule(company, { name: "Rule", trigger: { kind: "task.created", config: {} }, actions, ...more });

const addTask = (title: string, priority: Task["priority"] = "medium") =>
  createApiClient(tasksApi, signedInAs(running, JONAS)).createForTeam(findTeamNamed(running.service, "Operations").id, {
    title,
    priority,
    visibility: "public",
  });

it.each<[AutomationTrigger, Partial<Task>, boolean]>([
  [{ kind: "task.created", config: {} }, { title: "New" }, false],
  [{ kind: "task.updated", config: {} }, { position: 9 }, false],
  [{ kind: "task.updated", config: { fields: ["assignee"] } }, { assigneeId: null }, true],
  [{ kind: "task.status_changed", config: { fromStatus: "inprogress" } }, { status: "done" }, false],
  [{ kind: "task.completed", config: {} }, { status: "done" }, true],
  [{ kind: "task.assigned", config: {} }, { title: "New" }, false],
  [{ kind: "task.unassigned", config: {} }, { assigneeId: null }, true],
  [{ kind: "task.priority_changed", config: { toPriority: "urgent" } }, { priority: "low" }, false],
  [{ kind: "task.tag_added", config: { tag: "bug" } }, { tags: ["Bug"] }, true],
])("runs an automation with the trigger %j after the change %j: %s", (trigger, changes, expected) => {
  expect(fires(trigger, chore(), { ...chore(), ...changes })).toBe(expected);
});

it.each<[Omit<AutomationCondition, "kind">, boolean]>([
  [{ field: "task.title", operator: "contains", value: "CHAIN" }, true],
  [{ field: "task.tags", operator: "contains", value: "bu" }, false],
  [{ field: "task.project", operator: "is_empty", value: null }, true],
  [{ field: "task.priority", operator: "not_in", value: ["medium"] }, false],
  [{ field: "task.due_in_hours", operator: "lt", value: 6 }, true],
  [{ field: "task.due_date", operator: "before", value: "2020-01-01" }, false],
])("tells whether a task passes an automation's filter %j: %s", (condition, expected) => {
  const task = { ...chore(), tags: ["bug"], dueDate: inHours(5).toISOString() };
  const items = [{ kind: "condition" as const, ...condition }];
  expect(passesFilters({ match: "all", items }, task, new Date())).toBe(expected);
});

it("assigns people in turn and fills in texts, only for tasks that pass the filters", async () => {
  const rule = await onNewTasks(
    [
      { kind: "task.assign", config: { assignee: { kind: "round_robin", userIds: [idOf(JONAS), idOf(TOMAS)] } } },
      {
        kind: "task.add_comment",
        config: { body: "@{assignee} @{role:org_manager} {{task.priority}}: {{task.title}}" },
      },
    ],
    {
      conditions: {
        match: "all",
        items: [{ kind: "condition", field: "task.priority", operator: "neq", value: "low" }],
      },
    },
  );
  const made = [await addTask("{{rule.name}}", "urgent"), await addTask("B", "low"), await addTask("C")];
  expect(made.map((task) => stored(task)?.comments[0]?.text)).toEqual([
    "@jonas @priya Urgent: {{rule.name}}",
    undefined,
    "@tomas @priya Medium: C",
  ]);
  expect((await runsOf(rule)).map(({ skipReason }) => skipReason)).toEqual([null, "conditions_not_met", null]);
  expect(await maja().getRule(company, rule.id)).toMatchObject({
    updatedAt: rule.updatedAt,
    lastRun: { status: "succeeded" },
  });
});

it("changes a task by an automation's steps, and creates another one", async () => {
  const rule = await onNewTasks([
    { kind: "task.assign", config: { assignee: { kind: "creator" }, skipIfAssigned: false } },
    { kind: "task.assign", config: { assignee: { kind: "user", userId: idOf(TOMAS) }, skipIfAssigned: true } },
    { kind: "task.set_priority", config: { priority: "urgent" } },
    { kind: "task.set_due_date", config: { mode: "relative", amount: 2, unit: "weeks" } },
    { kind: "task.create_subtask", config: { title: "Check {{task.title}}" } },
    { kind: "task.create", config: { title: "After {{task.title}}", assignee: { kind: "actor" }, dueInDays: 3 } },
    { kind: "notification.send", config: { recipients: [{ kind: "assignee" }, { kind: "creator" }], title: "Look" } },
    { kind: "approval.request", config: { approvers: [{ kind: "project_owner" }] } },
    { kind: "task.unassign", config: {} },
  ]);
  const made = stored(await addTask("Saddles"));
  const follower = findTaskNamed(running.service, "After Saddles");
  expect(made).toMatchObject({ assigneeId: null, priority: "urgent", subtasks: [{ text: "Check Saddles" }] });
  expect(follower).toMatchObject({ assigneeId: idOf(JONAS), teamId: made?.teamId });
  expect(
    [made, follower].map((task) => Math.round((Date.parse(task?.dueDate ?? "") - Date.now()) / 86_400_000)),
  ).toEqual([14, 3]);
  expect(notifications.all(running.service).filter(({ record }) => record.title === "Look")).toMatchObject([
    { owner: idOf(JONAS) },
  ]);
  // The second assignment and the approval are skipped: the task has an assignee, but no project owner.
  const [run] = await runsOf(rule);
  expect(run?.steps.flatMap(({ index, status }) => (status === "skipped" ? [index] : []))).toEqual([1, 7]);
});

it("continues an automation after a wait, unless the task is gone", async () => {
  const rule = await onNewTasks([
    { kind: "flow.delay", config: { amount: 2, unit: "hours" } },
    { kind: "task.add_tag", config: { tag: "late" } },
  ]);
  const [kept, gone] = [await addTask("Kept"), await addTask("Gone")];
  tasks.remove(running.service, tasks.find(running.service, gone.id) ?? expect.unreachable());
  runMinute(running.service, inHours(1));
  expect(stored(kept)?.tags).toEqual([]);
  runMinute(running.service, inHours(2));
  expect(stored(kept)?.tags).toEqual(["late"]);
  expect(await runsOf(rule)).toMatchObject([{ skipReason: "subject_deleted" }, { status: "succeeded" }]);
});

it("stops an automation at the step that fails, and notifies its creator", async () => {
  const rule = await onNewTasks([
    { kind: "task.add_tag", config: { tag: "x".repeat(40) } },
    { kind: "task.set_status", config: { status: "done" } },
  ]);
  expect(stored(await addTask("Long"))).toMatchObject({ status: "todo", tags: [] });
  expect(await runsOf(rule)).toMatchObject([
    { status: "failed", steps: [{ status: "failed" }, { status: "pending" }] },
  ]);
  expect(notifications.all(running.service).at(-1)).toMatchObject({
    owner: idOf(MAJA),
    record: { type: "automation_failed", metadata: { ruleId: rule.id } },
  });
});

it("tests an automation on the newest task without changing anything", async () => {
  const task = await addTask("Newest");
  const rule = await onNewTasks([
    { kind: "flow.delay", config: { amount: 1, unit: "days" } },
    { kind: "task.set_status", config: { status: "done" } },
  ]);
  expect(await maja().testRule(company, rule.id)).toMatchObject({ subjectLabel: "Newest", status: "succeeded" });
  expect([stored(task)?.status, await runsOf(rule)]).toEqual(["todo", []]);
  await maja().updateRule(company, rule.id, { trigger: { kind: "member.left", config: {} } });
  await expect(maja().testRule(company, rule.id)).rejects.toMatchObject({ code: "AUTOMATION_TEST_NO_SUBJECT" });
});

it("refuses an automation's webhook to this machine", async () => {
  const saving = onNewTasks([
    { kind: "task.unassign", config: {} },
    { kind: "webhook.send", config: { url: "https://localhost/hook" } },
  ]);
  await expect(saving).rejects.toMatchObject({ details: { "actions.1.config.url": [expect.any(String)] } });
});
