// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import { cleanup, fireEvent, screen, waitFor, within } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { dispatchTeamsDataChanged } from "../../data/data-events";
import { settle } from "../../testing/slow-network";
import { fill, press, pressWhenShown } from "../../testing/steps";
import { serveTeams } from "../../testing/team-page";
import { aTeam } from "../../testing/teams";
import { teamGeneralPatch } from "./general-form";
import "../overview/overview-panel";
import "./general-panel";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const textOf = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value;

it.each([
  [{}, { name: " docks " }, {}],
  [{}, { description: "  " }, {}],
  [{ description: "Old" }, { description: "  " }, { description: null }],
  [{ category: "sales" }, { privacy: "hidden", category: null }, { privacy: "hidden", category: null }],
  [{ parentTeamId: "shop" }, { name: "Quay ", privacy: "public" }, { name: "Quay" }],
  [{ kind: "department" }, { joinPolicy: "request" }, {}],
] as const)("a team with %j, edited to %j, sends %j", (team, edits, patch) =>
  expect(teamGeneralPatch(aTeam("docks", team), edits)).toEqual(patch),
);

it("keeps edited team settings when they are changed elsewhere or can't be saved, and asks before they are lost", async () => {
  const service = serveTeams(aTeam("docks", { callerRole: "admin" }));
  const update = vi.fn<Bridge["teams"]["update"]>().mockRejectedValueOnce({ code: "INTERNAL_ERROR" });
  service.open("/home/teams/docks?tab=overview&settings=general", { teams: { update } });
  await screen.findByLabelText("Description");
  fill("Description", "Five docks ");
  service.teams[0] = aTeam("docks", { callerRole: "admin", name: "Quay" });
  await settle(() => dispatchTeamsDataChanged({ teamId: "docks", scope: "core" }));
  expect([textOf("Team name"), textOf("Description")]).toEqual(["Quay", "Five docks "]);

  press("Save changes");
  await screen.findByText("Could not save team settings");
  press("Close settings");
  await pressWhenShown("Keep editing");

  update.mockResolvedValue(aTeam("docks", { callerRole: "admin", name: "Quay", description: "Five docks" }));
  await pressWhenShown("Save changes");
  await screen.findByText("Team updated");
  expect(update).toHaveBeenLastCalledWith("docks", { description: "Five docks" });
  await waitFor(() => expect(screen.queryByText("You have unsaved changes")).toBeNull());
  expect(textOf("Description")).toBe("Five docks");
  press("Close settings");
  await waitFor(() => expect(location.hash).toBe("#/home/teams/docks?tab=overview"));
});

it("shows a member only the general settings of a team, without letting them change these", async () => {
  serveTeams(aTeam("docks")).open("/home/teams/docks?settings=channels");
  expect((await screen.findByLabelText<HTMLInputElement>("Team name")).disabled).toBe(true);
  fireEvent.click(within(screen.getByRole("complementary", { name: "General" })).getByText("Settings"));
  const menu = within(await screen.findByRole("complementary", { name: "Team settings" }));
  expect(menu.getAllByRole("button").flatMap(({ textContent }) => textContent || [])).toEqual([
    "General",
    "Roles",
    "Templates",
    "Integrations",
    "Leave team",
  ]);
});
