// @vitest-environment jsdom
import type { Task } from "@shared/productivity/tasks";
import { act, fireEvent, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import type { BridgeParts } from "../../testing/bridge";
import { makeGithubLink, makeMeetingLink } from "../../testing/task-links";
import { renderWithTasks } from "../../testing/task-store";
import { makeTask, testId } from "../../testing/tasks";
import { TaskDetailPanel } from "../detail/panel";

const TEAM = { kind: "team", teamId: testId(1), teamName: "Launch", lifeContext: "personal" } as const;

/** If a role is given, the task belongs to a team. */
async function openPanel(fields: Partial<Task>, callerRole?: "admin" | "guest", bridge?: BridgeParts) {
  const task = makeTask({ teamId: callerRole ? TEAM.teamId : null, ...fields });
  const scope = callerRole && { ...TEAM, members: [], channels: [], callerRole };
  const { store } = await renderWithTasks(<TaskDetailPanel />, { tasks: [task], scope, bridge });
  await act(async () => store().openTask(task.id));
}

const click = (role: string, name: string) => fireEvent.click(screen.getByRole(role, { name }));

it.each([
  [{}, "admin", ["Meeting", "Figma", "GitHub"]],
  [{ meetingLinks: [makeMeetingLink()] }, "admin", ["Figma", "GitHub"]],
  [{}, undefined, ["Meeting", "Figma"]],
] satisfies [Partial<Task>, "admin" | undefined, string[]][])(
  "offers the kinds that a task lacks (%#)",
  async (fields, role, kinds) => {
    await openPanel(fields, role);
    click("button", "Add link");
    expect(screen.getAllByRole("menuitem").map((item) => item.textContent)).toEqual(kinds);
  },
);

it("lets a reader follow the links and change none", async () => {
  const listCalendarConnections = vi.fn();
  const links = { meetingLinks: [makeMeetingLink()], githubLinks: [makeGithubLink()] };
  await openPanel(links, "guest", { integrations: { listCalendarConnections } });
  screen.getByRole("button", { name: "Join Zoom meeting" });
  screen.getByRole("link", { name: "Open harbour/app#1 on GitHub: The dock is full" });
  expect(screen.queryAllByRole("button", { name: /^Add (link|meeting)|link actions|^Link|^Remove/ })).toEqual([]);
  expect(listCalendarConnections).not.toHaveBeenCalled();
});

it("offers only to paste a meeting when the accounts can't be loaded", async () => {
  const listCalendarConnections = () => Promise.reject({ code: "FORBIDDEN", message: "No" });
  await openPanel({ meetingLinks: [makeMeetingLink()] }, "admin", { integrations: { listCalendarConnections } });
  click("button", "Add meeting");
  expect(screen.getAllByRole("menuitem").map((item) => item.textContent)).toEqual(["Paste a link"]);
});
