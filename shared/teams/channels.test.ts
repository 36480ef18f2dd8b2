import { expect, it } from "vitest";
import {
  channelNameSchema,
  channelPermissionsForKind,
  channelSchema,
  defaultChannelPermissionGrantForKind,
  defaultChannelSchema,
  guestChannelPermissionNames,
  updateChannelRequestSchema,
} from "./channels";

const ID = "11111111-1111-1111-1111-111111111111";
const now = "2026-03-12T08:00:00Z";

it.each([
  ["text", "viewChannel sendMessages sendAttachments addReactions manageMessages manageChannel mentionEveryone"],
  ["announcement", "viewChannel sendMessages sendAttachments manageMessages manageChannel mentionEveryone"],
  ["voice", "viewChannel sendMessages sendAttachments addReactions connectVoice speak useVideo manageChannel"],
])("a %s channel has the permissions %s", (kind, permissions) => {
  expect(channelPermissionsForKind(kind).join(" ")).toBe(permissions);
});

it("returns a fresh copy of a channel's default permissions", () => {
  defaultChannelPermissionGrantForKind("announcement").allow.push("speak");
  expect(defaultChannelPermissionGrantForKind("announcement")).toEqual({ allow: ["viewChannel"], deny: [] });
  expect(guestChannelPermissionNames("constructor")).toEqual(["viewChannel", "sendMessages", "addReactions"]);
});

const sent = { id: ID, teamId: ID, name: "general", topic: null, isDefault: true, position: 0 };
const times = { createdAt: now, updatedAt: now };

it("reads the first channel of a new team", () => {
  const channel = defaultChannelSchema.parse({ ...sent, ...times, kind: null, allowedRoleIds: [ID] });
  expect(channel).toMatchObject({ kind: "text", permissionOverwrites: [] });
  expect(channel).not.toHaveProperty("allowedRoleIds");
});

it("reads a channel without a kind as a text channel, and missing lists as empty", () => {
  expect(channelSchema.parse({ ...sent, ...times, unreadCount: 0, lastMessage: null })).toMatchObject({
    kind: "text",
    allowedSubgroupIds: [],
    allowedUserIds: [],
    allowedRoleIds: [],
  });
});

it.each([
  ["--", true],
  ["2026", true],
  ["Ops", false],
  ["café", false],
  ["my channel", false],
  ["a", false],
])("tells whether %j is a valid channel name: %s", (name, valid) =>
  expect(channelNameSchema.safeParse(name).success).toBe(valid),
);

it("sends only the fields of a channel that are being changed", () => {
  expect(updateChannelRequestSchema.parse({ name: "ops" })).toEqual({ name: "ops" });
  expect(updateChannelRequestSchema.safeParse({ name: "ops", kind: "voice" }).success).toBe(false);
});
