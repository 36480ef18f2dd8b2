import { msg } from "@shared/i18n/msg";
import type { Channel, ChannelKind } from "@shared/teams/channels";
import { t } from "../../../base/i18n";
import type { RdIconName } from "../../../kit";

type OfKind = Partial<Pick<Channel, "kind">>;

const KINDS = {
  text: { icon: "hash", create: msg("Create text channel"), created: msg("Text channel created") },
  announcement: {
    icon: "megaphone",
    create: msg("Create announcement channel"),
    created: msg("Announcement channel created"),
  },
  voice: { icon: "volume", create: msg("Create voice channel"), created: msg("Voice channel created") },
} as const satisfies Record<ChannelKind, unknown>;

export const resolveChannelKind = ({ kind = "text" }: OfKind): ChannelKind => kind;

export const channelIcon = (channel: OfKind): RdIconName => KINDS[resolveChannelKind(channel)].icon;

export const filterChannelsByKind = <Listed extends OfKind>(channels: readonly Listed[], kind: ChannelKind): Listed[] =>
  channels.filter((channel) => resolveChannelKind(channel) === kind);

export const filterMessageChannels = <Listed extends OfKind>(channels: readonly Listed[]): Listed[] =>
  channels.filter((channel) => resolveChannelKind(channel) !== "voice");

export const isAnnouncementChannel = (channel: OfKind | null | undefined): boolean => channel?.kind === "announcement";

export const canDeleteChannel = (channel: OfKind & Pick<Channel, "isDefault">): boolean =>
  channel.kind === "voice" || !channel.isDefault;

export const channelKindCreateSubmitLabel = (kind: ChannelKind): string => t(KINDS[kind].create);

export const channelKindCreateSuccessLabel = (kind: ChannelKind): string => t(KINDS[kind].created);
