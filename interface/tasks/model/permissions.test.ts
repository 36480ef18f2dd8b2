import type { Task } from "@shared/productivity/tasks";
import type { TeamRole } from "@shared/teams/roles";
import { expect, it } from "vitest";
import { makeTask } from "../../testing/tasks";
import { resolveNewTaskTarget } from "./new-task-target";
import { canDeleteTeamTask, canEditTeamTask } from "./permissions";

const PEOPLE: [name: string, role: TeamRole, userId: string | undefined][] = [
  ["creator", "member", "creator"],
  ["admin", "admin", "admin"],
  ["assignee", "member", "assignee"],
  ["editor", "member", "editor"],
  ["manager", "manager", "manager"],
  ["guest", "guest", "creator"],
];

it.each<[Partial<Task>, string, string]>([
  [{ visibility: "private" }, "creator", "creator"],
  [{ visibility: "public", memberAccess: "view" }, "creator admin assignee", "admin"],
  [{ visibility: "public", memberAccess: "edit" }, "creator admin assignee editor manager", "admin"],
  [{ memberAccess: "edit" }, "creator admin assignee editor manager", "admin"],
  [{ visibility: "restricted", memberAccess: "edit" }, "creator admin assignee editor", "creator admin"],
])("a task shared as %j is edited by %s and deleted by %s", (sharing, editors, deleters) => {
  const task = makeTask({
    teamId: "t",
    userId: "creator",
    assigneeId: "assignee",
    editorUserIds: ["editor"],
    ...sharing,
  });
  const who = (may: typeof canEditTeamTask) =>
    PEOPLE.flatMap(([name, role, userId]) => (may(role, task, userId) ? name : [])).join(" ");
  expect([who(canEditTeamTask), who(canDeleteTeamTask)]).toEqual([editors, deleters]);
});

it("doesn't take an unknown user for the assignee of a task that has none", () => {
  expect(canEditTeamTask("member", makeTask({ teamId: "t" }), null)).toBe(false);
});

it.each([
  ["/home/teams/own/settings", { kind: "team", href: "/home/teams/own?tab=work&section=tasks&create=1" }],
  ["/home/teams/visited", { kind: "personal", dueDayKey: null }],
  ["/home/teams/inbox", { kind: "personal", dueDayKey: null }],
  ["/home/tasks", { kind: "personal", dueDayKey: null }],
  ["/home/", { kind: "personal", dueDayKey: "2026-01-05" }],
  ["/home/planning/morning", { kind: "personal", dueDayKey: "2026-01-05" }],
])("a new task at %s goes to %j", (path, target) => {
  const teams = [
    { id: "own", callerRole: "member" },
    { id: "visited", callerRole: "guest" },
  ] as const;
  expect(resolveNewTaskTarget(path, teams, "2026-01-05")).toEqual(target);
});
