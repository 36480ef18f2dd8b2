// @vitest-environment jsdom
import type { TeamRole } from "@shared/teams/roles";
import { cleanup, screen, within } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { serveTeams } from "../../testing/team-page";
import { aTeam } from "../../testing/teams";
import { aTemplate } from "../../testing/templates";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

it.each<[TeamRole, number]>([
  ["member", 1],
  ["guest", 0],
])("offers a %s %i menus to delete a template", async (callerRole, menus) => {
  const listByTeam = async () => ({ templates: [aTemplate({ title: "Bike service", teamId: "docks" })] });
  const address = "/home/teams/docks?tab=work&section=templates";
  serveTeams(aTeam("docks", { callerRole })).open(address, { templates: { listByTeam } });
  const saved = await screen.findByRole("region", { name: "Saved by your team" });
  within(saved).getByText("Bike service");
  expect(within(saved).queryAllByRole("button", { name: "More actions" })).toHaveLength(menus);
});
