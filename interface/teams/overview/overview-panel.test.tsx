// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import { screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { pressWhenShown } from "../../testing/steps";
import { makeTask } from "../../testing/tasks";
import { serveTeams } from "../../testing/team-page";
import { aMember, aTeam } from "../../testing/teams";
import "./overview-panel";

it("doesn't say that a team has no tasks or is quiet if its tasks couldn't be loaded", async () => {
  const listByTeam = vi.fn<Bridge["tasks"]["listByTeam"]>().mockRejectedValue({ code: "INTERNAL_ERROR" });
  serveTeams(aTeam("docks", { callerRole: "guest" })).open("/home/teams/docks", {
    tasks: { listByTeam },
    teams: { listMembers: async () => ({ members: [] }) },
  });
  await screen.findByRole("button", { name: "Try again" });
  for (const text of ["Open tasks", "No open tasks", "Quiet for now"]) {
    expect(screen.queryByText(text), text).toBeNull();
  }

  listByTeam.mockResolvedValue({ tasks: [] });
  await pressWhenShown("Try again");
  await screen.findByText("You’re all caught up.");
  screen.getByText("Quiet for now");
  expect(screen.getByRole("group", { name: "Team summary" }).textContent).toBe("Open tasks0Done this week0Overdue0");
});

it("names the people in a team's activity as soon as it shows any", async () => {
  const service = serveTeams(aTeam("quay", { callerRole: "member" }));
  const priya = aMember("priya");
  let sendMembers = () => {};
  service.listMembers.mockReturnValue(
    new Promise((resolve) => {
      sendMembers = () => resolve({ members: [priya] });
    }),
  );
  const task = makeTask({
    title: "Walk the dock",
    status: "done",
    completedByUserId: priya.userId,
    completedAt: new Date().toISOString(),
  });
  service.open("/home/teams/quay", { tasks: { listByTeam: async () => ({ tasks: [task] }) } });
  await screen.findByText("Open tasks");
  expect(screen.queryByText(/closed “Walk the dock”/)).toBeNull();
  sendMembers();
  await screen.findAllByText("priya closed “Walk the dock”");
});
