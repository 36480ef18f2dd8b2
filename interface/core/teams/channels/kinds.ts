import { msg } from "@shared/i18n/msg";
import type { Channel, ChannelKind } from "@shared/teams/channels";
import { t } from "../../../base/i18n";
import type { RdIconName } from "../../../kit/rd-icon";

type OfKind = Partial<Pick<Channel, "kind">>;

const KINDS = {
  text: {
    icon: "hash",
    label: msg("Text"),
    title: msg("Text channels"),
    description: msg("Everyday discussions and team-wide conversations."),
    empty: {
      title: msg("No text channels yet"),
      hint: msg("Create a text channel to start talking."),
      action: msg("+ Add text channel"),
    },
    create: msg("Create text channel"),
    created: msg("Text channel created"),
  },
  announcement: {
    icon: "megaphone",
    label: msg("Announcement"),
    title: msg("Announcement channels"),
    description: msg("One-way updates for the whole team."),
    empty: {
      title: msg("No announcement channels yet"),
      hint: msg("Share one-way updates with the whole team."),
      action: msg("+ Add announcement channel"),
    },
    create: msg("Create announcement channel"),
    created: msg("Announcement channel created"),
  },
  voice: {
    icon: "volume",
    label: msg("Voice"),
    title: msg("Voice channels"),
    description: msg("Voice and video calls for your team."),
    empty: {
      title: msg("No voice channels yet"),
      hint: msg("Create a voice channel for live conversations."),
      action: msg("+ Add voice channel"),
    },
    create: msg("Create voice channel"),
    created: msg("Voice channel created"),
  },
} as const satisfies Record<ChannelKind, unknown>;

export const resolveChannelKind = ({ kind = "text" }: OfKind): ChannelKind => kind;

export const channelIcon = (channel: OfKind): RdIconName => KINDS[resolveChannelKind(channel)].icon;

export const kindLabel = (channel: OfKind): string => t(KINDS[resolveChannelKind(channel)].label);

/** The texts are translated where they are shown. */
export const channelSectionMeta = (kind: ChannelKind) => KINDS[kind];

export const filterChannelsByKind = <Listed extends OfKind>(channels: readonly Listed[], kind: ChannelKind): Listed[] =>
  channels.filter((channel) => resolveChannelKind(channel) === kind);

export const filterMessageChannels = <Listed extends OfKind>(channels: readonly Listed[]): Listed[] =>
  channels.filter((channel) => resolveChannelKind(channel) !== "voice");

export const isAnnouncementChannel = (channel: OfKind | null | undefined): boolean => channel?.kind === "announcement";

export const canDeleteChannel = (channel: OfKind & Pick<Channel, "isDefault">): boolean =>
  channel.kind === "voice" || !channel.isDefault;

export const channelKindCreateSubmitLabel = (kind: ChannelKind): string => t(KINDS[kind].create);

export const channelKindCreateSuccessLabel = (kind: ChannelKind): string => t(KINDS[kind].created);
