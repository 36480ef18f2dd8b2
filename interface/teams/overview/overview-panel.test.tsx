// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import { screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { pressWhenShown } from "../../testing/steps";
import { serveTeams } from "../../testing/team-page";
import { aTeam } from "../../testing/teams";
import "./overview-panel";

it("doesn't say that a team has no tasks if they couldn't be loaded", async () => {
  const listByTeam = vi.fn<Bridge["tasks"]["listByTeam"]>().mockRejectedValue({ code: "INTERNAL_ERROR" });
  serveTeams(aTeam("docks", { callerRole: "guest" })).open("/home/teams/docks", { tasks: { listByTeam } });
  await screen.findByRole("button", { name: "Try again" });
  expect([screen.queryByText("Open tasks"), screen.queryByText("No open tasks")]).toEqual([null, null]);

  listByTeam.mockResolvedValue({ tasks: [] });
  await pressWhenShown("Try again");
  await screen.findByText("You’re all caught up.");
  expect(screen.getByRole("group", { name: "Team summary" }).textContent).toBe("Open tasks0Done this week0Overdue0");
});
