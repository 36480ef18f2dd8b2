import type { Channel, ChannelPermissionGrant } from "@shared/teams/channels";
import { emptyTeamGuestGrants } from "@shared/teams/members";
import { expect, it } from "vitest";
import { aChannel, aRole } from "../../testing/channels";
import { buildChannelReorderUpdates } from "./list-operations";
import { type ChannelMember, resolveMemberChannelPermissions } from "./permissions";
import { getPermissionTriState, setPermissionTriState } from "./tri-state";

const allow: ChannelPermissionGrant = { allow: ["sendMessages"], deny: [] };
const deny: ChannelPermissionGrant = { allow: [], deny: ["sendMessages"] };
const both: ChannelPermissionGrant = { allow: ["sendMessages"], deny: ["sendMessages"] };
const [a, b] = [aRole("a"), aRole("b")];
const over = (grants: Record<string, ChannelPermissionGrant>) => ({
  permissionOverwrites: Object.entries(grants).map(([roleId, grant]) => ({ roleId, ...grant })),
});
const news = { kind: "announcement" } as const;
const guest = (...channelIds: string[]) =>
  ({ systemRole: "guest", guestGrants: { ...emptyTeamGuestGrants("comment"), channelIds } }) as const;
const administrator = aRole("all", { isEveryone: true, permissions: { ...a.permissions, administrator: true } });

it.each<[string, boolean, Partial<Channel>, Partial<ChannelMember>]>([
  ["a member in a text channel", true, {}, {}],
  ["a member in an announcement channel", false, news, {}],
  ["a manager there", true, news, { systemRole: "manager" }],
  ["a manager once it has overwrites", false, { ...news, ...over({ other: allow }) }, { systemRole: "manager" }],
  ["a manager once it has a list of roles", false, { ...news, allowedRoleIds: ["x"] }, { systemRole: "manager" }],
  ["an admin who is denied", true, over({ a: deny }), { systemRole: "admin" }],
  ["a member when everyone is an administrator", true, news, { customRoles: [administrator] }],
  ["a guest who was let in", true, news, guest("c")],
  ["a guest who was not", false, {}, guest("other")],
  ["the later of two equal roles denies", false, over({ a: allow, b: deny }), {}],
  ["the later of two equal roles allows", true, over({ a: allow, b: deny }), { customRoles: [b, a] }],
  ["the higher role allows", true, over({ a: allow, b: deny }), { customRoles: [{ ...a, position: 1 }, b] }],
  [
    "an overwrite beats a default",
    true,
    over({ a: allow }),
    { customRoles: [a, { ...b, defaultChannelGrants: deny }] },
  ],
  ["a role that isn't held denies", true, over({ a: deny }), { memberRoleIds: ["b"] }],
  ["an overwrite both allows and denies", true, { ...news, ...over({ a: both }) }, {}],
])("%s: may post is %s", (_, mayPost, channel, member) => {
  const permissions = resolveMemberChannelPermissions({
    channel: aChannel("c", channel),
    customRoles: [a, b],
    systemRole: "member",
    memberRoleIds: ["a", "b"],
    ...member,
  });
  expect(permissions.has("sendMessages")).toBe(mayPost);
});

it("either allows or denies a permission, and removes a role's entry that does neither", () => {
  const { permissionOverwrites } = over({ a: both, b: deny });
  expect(getPermissionTriState(both, "sendMessages")).toBe("deny");
  expect(setPermissionTriState(permissionOverwrites, "a", "sendMessages", "allow")).toEqual(
    over({ b: deny, a: allow }).permissionOverwrites,
  );
  expect(setPermissionTriState(permissionOverwrites, "a", "sendMessages", "inherit")).toEqual([
    { roleId: "b", ...deny },
  ]);
});

it.each([
  [0, 2, "B0 C5 A9"],
  [2, 1, "C5 B9"],
  [1, 1, ""],
  [0, 3, ""],
  [-1, 0, ""],
])("moving a channel from %i to %i gives '%s'", (from, to, expected) => {
  const channels = Object.entries({ A: 0, B: 5, C: 9 }).map(([id, position]) => aChannel(id, { position }));
  const updates = buildChannelReorderUpdates(channels, from, to);
  expect(updates.map(({ channelId, position }) => channelId + position).join(" ")).toBe(expected);
});
