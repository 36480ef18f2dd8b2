// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import type { TeamCustomRole } from "@shared/teams/roles";
import { cleanup, fireEvent, screen, waitFor, within } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { dispatchTeamsDataChanged } from "../../data/data-events";
import { aRole } from "../../testing/channels";
import { settle } from "../../testing/slow-network";
import { fill, press, pressWhenShown } from "../../testing/steps";
import { serveTeams } from "../../testing/team-page";
import { aTeam } from "../../testing/teams";
import { formatRoleScope } from "./role-summaries";
import "../overview/overview-panel";
import "./settings-page";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

it.each<[Partial<TeamCustomRole>, string]>([
  [{ isEveryone: true, defaultChannelGrants: { allow: [], deny: ["speak"] } }, "All channels"],
  [{ defaultChannelGrants: { allow: [], deny: [] } }, "Inherit defaults"],
  [{ defaultChannelGrants: { allow: [], deny: ["speak"] } }, "Restricted"],
  [
    { defaultChannelGrants: { allow: ["speak", "useVideo", "viewChannel"], deny: ["addReactions"] } },
    "Speak, Use video +1",
  ],
])("the scope of a role with %j is %s", (role, scope) => expect(formatRoleScope(aRole("role", role))).toBe(scope));

it("shows the rights of built-in roles, and creates a role only with a valid name and colour", async () => {
  const service = serveTeams(aTeam("team", { callerRole: "admin" }));
  service.listRoles.mockResolvedValue({ roles: [aRole("all", { isEveryone: true }), aRole("Mechanic")] });
  const createRole = vi.fn<Bridge["teams"]["createRole"]>(async () => aRole("Quiet"));
  service.open("/home/teams/team?settings=roles", { teams: { createRole } });
  await screen.findByText("Mechanic");
  const ticks = within(screen.getByRole("table", { name: "Role permissions" }))
    .getAllByRole("row")
    .map((row) => row.querySelectorAll(".is-on").length)
    .filter(Boolean);
  expect(ticks).toEqual([4, 4, 3, 1, 1, 3, 3, 2, 2, 1]);

  await pressWhenShown("Custom role");
  fill("Role color hex value", "#12");
  press("Create role");
  await screen.findByText("Role name is required.");
  fill("Role name", " Quiet ");
  press("Create role");
  expect(createRole).not.toHaveBeenCalled();
  fill("Role color hex value", "#123456");
  press("Manage team", "switch");
  press("Create role");
  await screen.findByText("Role created");
  const permissions = { ...aRole("").permissions, manageTeam: true };
  expect(createRole.mock.calls).toStrictEqual([
    ["team", { name: "Quiet", color: "#123456", position: 2, permissions }],
  ]);
});

it("gives a role no right back that was taken from it while its editor was open", async () => {
  const service = serveTeams(aTeam("team", { callerRole: "admin" }));
  const { permissions } = aRole("");
  const grants = { allow: [], deny: ["speak" as const] };
  const opened = aRole("Mechanic", { permissions: { ...permissions, manageMembers: true } });
  service.listRoles.mockResolvedValue({ roles: [opened] });
  const updateRole = vi.fn<Bridge["teams"]["updateRole"]>(async () => opened);
  service.open("/home/teams/team?settings=roles", { teams: { updateRole } });
  const edit = async (change: () => void) => {
    fireEvent.click(await screen.findByText("Mechanic"));
    await screen.findByLabelText("Role name");
    service.listRoles.mockResolvedValue({ roles: [aRole("Mechanic", { defaultChannelGrants: grants })] });
    change();
    press("Save changes");
    await waitFor(() => expect(screen.queryByLabelText("Role name")).toBeNull());
    return updateRole.mock.lastCall?.[2];
  };
  expect(await edit(() => fill("Role name", "Fitter"))).toEqual({ name: "Fitter" });
  service.listRoles.mockResolvedValue({ roles: [opened] });
  await settle(() => dispatchTeamsDataChanged({ teamId: "team", scope: "core" }));
  expect(await edit(() => press("Manage team", "switch"))).toEqual({
    permissions: { ...permissions, manageTeam: true },
  });
});

it("shows a manager no roles", async () => {
  serveTeams(aTeam("team", { callerRole: "manager" })).open("/home/teams/team?settings=roles");
  await screen.findByText("You need admin access to manage custom roles.");
  expect(screen.queryByRole("table")).toBeNull();
});
