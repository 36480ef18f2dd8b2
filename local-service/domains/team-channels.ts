import type { teamsApi } from "@shared/api/teams";
import { cutText } from "@shared/common/cut-text";
import {
  type Channel,
  type ChannelLastMessage,
  type ChannelPermission,
  guestChannelPermissionNames,
} from "@shared/teams/channels";
import { resolveEffectiveChannelPermissions } from "@shared/teams/legacy-channel-permissions";
import { nameOf } from "../accounts";
import { refuse } from "../refusal";
import type { Caller, Handlers } from "../routes";
import type { Service } from "../state";
import { freeLostSeats } from "./call-seats";
import { roleIn, teamFor } from "./team-people";
import { channels, messages, readMarks, roles, type StoredChannel, type StoredMessage, teams } from "./team-records";

const PREVIEW_LENGTH = 140;

export function permissionsIn(
  service: Service,
  channel: StoredChannel,
  userId: string,
): ReadonlySet<ChannelPermission> {
  const { teamId } = channel;
  const systemRole = roleIn(service, teamId, userId);
  const member = teams.find(service, teamId)?.record.members.find((one) => one.userId === userId);
  if (systemRole === null) {
    return new Set();
  }
  if (systemRole === "guest") {
    const grants = member?.guestGrants;
    return new Set(grants?.channelIds.includes(channel.id) ? guestChannelPermissionNames(grants.channelAccess) : []);
  }
  const assignedRoles = roles
    .all(service)
    .map(({ record }) => ({ ...record, roleId: record.id }))
    .filter((role) => role.teamId === teamId && (role.isEveryone || member?.customRoleIds.includes(role.id)));
  return resolveEffectiveChannelPermissions({
    channel,
    systemRole,
    assignedRoles,
    legacyUserListed: channel.allowedUserIds.includes(userId),
    subgroupMember: channel.allowedSubgroupIds.some((groupId) => roleIn(service, groupId, userId) !== null),
  });
}

export const may = (
  { service, user }: Pick<Caller, "service" | "user">,
  channel: StoredChannel,
  permission: ChannelPermission,
): boolean => permissionsIn(service, channel, user.id).has(permission);

/** Returns the channel in the request's path. To users who can't see it, it seems not to exist. */
export function channelFor(
  call: Caller & { path: { channelId: string } },
  permission: ChannelPermission = "viewChannel",
): StoredChannel {
  const channel = channels.reach(call, undefined, call.path.channelId).record;
  if (!may(call, channel, "viewChannel")) {
    return refuse(404, "CHANNEL_NOT_FOUND");
  }
  return may(call, channel, permission) ? channel : refuse(403, "CHANNEL_PERMISSION_DENIED");
}

/** Returns the messages of a channel, oldest first. */
export const messagesOf = (service: Service, channelId: string): StoredMessage[] =>
  messages
    .all(service)
    .map(({ record }) => record)
    .filter((message) => message.channelId === channelId && !message.deletedAt)
    .sort((one, other) => (one.id < other.id ? -1 : 1));

export const viewersOf = (service: Service, channel: StoredChannel): string[] =>
  service
    .membersOf(channel.teamId)
    .map(({ userId }) => userId)
    .filter((userId) => permissionsIn(service, channel, userId).has("viewChannel"));

export const readMarkOf = (service: Service, channelId: string, userId: string) =>
  readMarks.all(service).find(({ record }) => record.channelId === channelId && record.userId === userId);

const summarize = (service: Service, message: StoredMessage): ChannelLastMessage => ({
  id: message.id,
  authorUserId: message.authorId,
  authorName: nameOf(service, message.authorId),
  preview: cutText(message.text || (message.attachments[0]?.name ?? ""), PREVIEW_LENGTH),
  createdAt: message.createdAt,
  kind: message.text ? "text" : "attachment",
});

function showChannel(service: Service, channel: StoredChannel, userId: string): Channel {
  const found = messagesOf(service, channel.id);
  const last = found.at(-1);
  const readUpTo = readMarkOf(service, channel.id, userId)?.record.messageId ?? "";
  return {
    ...channel,
    unreadCount: found.filter(({ id, authorId }) => id > readUpTo && authorId !== userId).length,
    lastMessage: last ? summarize(service, last) : null,
  };
}

/** Returns the team's channels that the user may see, in their order. */
export const listChannels = (service: Service, teamId: string, userId: string): Channel[] =>
  channels
    .all(service)
    .map(({ record }) => record)
    .filter((channel) => channel.teamId === teamId && permissionsIn(service, channel, userId).has("viewChannel"))
    .sort((one, other) => one.position - other.position)
    .map((channel) => showChannel(service, channel, userId));

function checkName({ service, team }: Caller, name: string, channelId?: string): void {
  const others = channels.all(service).filter((row) => row.team === team?.id && row.record.id !== channelId);
  if (others.some(({ record }) => record.name === name)) {
    refuse(409, "CHANNEL_NAME_TAKEN");
  }
}

type ChannelOperation = "listChannels" | "createChannel" | "updateChannel" | "deleteChannel";

export const channelHandlers: Pick<Handlers<typeof teamsApi>, ChannelOperation> = {
  listChannels: ({ service, user, path }) => ({ channels: listChannels(service, path.teamId, user.id) }),

  createChannel(call) {
    const { service, user, body } = call;
    const team = teamFor(call, "manager");
    checkName(call, body.name);
    const taken = channels.all(service).flatMap((row) => (row.team === team.id ? row.record.position : []));
    const position = Math.max(-1, ...taken) + 1;
    const draft = { ...body, isDefault: false, position };
    return showChannel(service, channels.insert(service, { owner: user.id, team: team.id }, draft), user.id);
  },

  updateChannel(call) {
    const { service, user, body } = call;
    teamFor(call, "manager");
    const { id } = channelFor(call);
    checkName(call, body.name ?? "", id);
    return showChannel(service, channels.changeById(service, id, body), user.id);
  },

  deleteChannel(call) {
    teamFor(call, "manager");
    const { id, isDefault } = channelFor(call);
    if (isDefault) {
      return refuse(409, "CHANNEL_DEFAULT_PROTECTED");
    }
    for (const row of messages.all(call.service).filter(({ record }) => record.channelId === id)) {
      messages.remove(call.service, row);
    }
    channels.remove(call.service, channels.reach(call));
    freeLostSeats(call.service);
    return { message: "Channel deleted" };
  },
};
