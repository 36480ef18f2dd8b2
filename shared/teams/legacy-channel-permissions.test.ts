import { expect, it } from "vitest";
import type { ChannelPermission } from "./channels";
import {
  type EffectiveChannelPermissionsInput,
  resolveEffectiveChannelPermissions,
} from "./legacy-channel-permissions";

type Input = EffectiveChannelPermissionsInput;

const open: Input["channel"] = { kind: "text", allowedRoleIds: [], allowedUserIds: [], allowedSubgroupIds: [] };
const TEXT = "viewChannel sendMessages sendAttachments addReactions";

const role = (roleId: string, allow: ChannelPermission[] = [], deny: ChannelPermission[] = []) => ({
  roleId,
  permissions: { administrator: false },
  defaultChannelGrants: { allow, deny },
});
const overwrite = (roleId: string, allow: ChannelPermission[] = [], deny: ChannelPermission[] = []) => ({
  roleId,
  allow,
  deny,
});

const cases: [string, Omit<Partial<Input>, "channel"> & { channel?: Partial<Input["channel"]> }, string][] = [
  ["open channel", { assignedRoles: [role("a", [], ["sendMessages"])] }, TEXT],
  ["announcement, member", { channel: { kind: "announcement", allowedUserIds: ["x"] } }, "viewChannel"],
  [
    "announcement, manager",
    { systemRole: "manager", channel: { kind: "announcement" } },
    "viewChannel sendMessages sendAttachments mentionEveryone",
  ],
  ["user list without the member", { channel: { allowedUserIds: ["x"] } }, ""],
  ["user list with the member", { channel: { allowedUserIds: ["x"] }, legacyUserListed: true }, TEXT],
  ["role list with the role", { channel: { allowedRoleIds: ["a"] }, assignedRoles: [role("a")] }, TEXT],
  ["role list without it", { channel: { allowedRoleIds: ["a"] }, legacyUserListed: true }, ""],
  [
    "overwrite of another role",
    { channel: { allowedUserIds: ["x"], permissionOverwrites: [overwrite("b", [], ["viewChannel"])] } },
    TEXT,
  ],
  [
    "a denial beats every grant",
    {
      channel: { permissionOverwrites: [overwrite("a", ["manageMessages"]), overwrite("b", [], ["manageMessages"])] },
      assignedRoles: [role("b", ["manageMessages"]), role("a", ["speak"])],
    },
    TEXT,
  ],
  [
    "a denied view stays denied to who is listed",
    {
      channel: { allowedUserIds: ["x"], permissionOverwrites: [overwrite("a", [], ["viewChannel"])] },
      assignedRoles: [role("a")],
      legacyUserListed: true,
    },
    "sendMessages sendAttachments addReactions",
  ],
  [
    "an administrator role is never restricted",
    {
      channel: { permissionOverwrites: [overwrite("a", [], ["viewChannel"])] },
      assignedRoles: [{ ...role("a"), permissions: { administrator: true } }],
    },
    `${TEXT} manageMessages manageChannel mentionEveryone`,
  ],
];

it.each(cases)("%s", (_, { channel, ...input }, expected) => {
  const permissions = resolveEffectiveChannelPermissions({
    systemRole: "member",
    assignedRoles: [],
    ...input,
    channel: { ...open, ...channel },
  });
  expect([...permissions].join(" ")).toBe(expected);
});
