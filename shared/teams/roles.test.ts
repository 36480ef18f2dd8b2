import { expect, it } from "vitest";
import { teamMemberSchema } from "./members";
import {
  canManageRole,
  canModifyMemberRole,
  canRemoveMember,
  hasMinTeamRole,
  teamCustomRoleSchema,
  updateTeamCustomRoleRequestSchema,
} from "./roles";

const ID = "11111111-1111-1111-1111-111111111111";
const now = "2026-03-12T08:00:00Z";

it.each([
  ["owner", "admin", true],
  ["manager", "admin", false],
  ["guest", "guest", true],
  [null, "guest", false],
] as const)("tells whether the team role %s is at least %s: %s", (role, minimum, reaches) =>
  expect(hasMinTeamRole(role, minimum)).toBe(reaches),
);

it.each([
  ["owner", "admin", true],
  ["admin", "manager", true],
  ["admin", "admin", false],
  ["manager", "member", false],
  ["owner", "owner", false],
] as const)("tells whether the team role %s may change members with the role %s: %s", (caller, target, manages) =>
  expect(canManageRole(caller, target)).toBe(manages),
);

it("lets only the owner of a team above replace an owner", () => {
  const owner = { role: "owner" } as const;
  expect(canRemoveMember(owner, true, false)).toBe(false);
  expect(canRemoveMember(owner, false, true)).toBe(true);
  expect(canModifyMemberRole(owner, true, true)).toBe(false);
});

it("reads a member of an older service", () => {
  const stored = { id: ID, teamId: ID, userId: ID, role: "moderator", customRoleIds: null, joinedAt: now };
  expect(teamMemberSchema.parse({ ...stored, guestGrants: null })).toMatchObject({
    role: "manager",
    customRoleIds: [],
    guestGrants: null,
  });
  expect(teamMemberSchema.parse({ ...stored, guestGrants: { channelIds: [ID] } }).guestGrants).toEqual({
    channelIds: [ID],
    taskIds: [],
    projectIds: [],
    channelAccess: "comment",
  });
});

it("reads a custom role with flags and grants left out", () => {
  const flags = { manageChannels: true, manageMembers: false, manageRoles: false, manageTeam: false };
  const stored = { id: ID, teamId: ID, name: "Leads", color: "#aabbcc", position: 0, permissions: flags };
  const role = { ...stored, isEveryone: false, createdAt: now, updatedAt: now };
  expect(teamCustomRoleSchema.parse(role).permissions.administrator).toBe(false);
  expect(teamCustomRoleSchema.parse({ ...role, defaultChannelGrants: null }).defaultChannelGrants).toBeUndefined();
  expect(teamCustomRoleSchema.parse({ ...role, defaultChannelGrants: { allow: ["speak"] } })).toMatchObject({
    defaultChannelGrants: { allow: ["speak"], deny: [] },
  });
});

it("renames a role without touching its rights", () => {
  expect(updateTeamCustomRoleRequestSchema.parse({ name: "Leads" })).toEqual({ name: "Leads" });
});
