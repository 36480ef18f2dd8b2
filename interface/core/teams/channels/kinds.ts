import type { Channel, ChannelKind } from "@shared/teams/channels";
import type { RdIconName } from "../../../kit";

type OfKind = Partial<Pick<Channel, "kind">>;

const CHANNEL_ICONS: Readonly<Record<ChannelKind, RdIconName>> = {
  text: "hash",
  announcement: "megaphone",
  voice: "volume",
};

const kindOf = ({ kind = "text" }: OfKind): ChannelKind => kind;

export const channelIcon = (channel: OfKind): RdIconName => CHANNEL_ICONS[kindOf(channel)];

export const filterChannelsByKind = <Listed extends OfKind>(channels: readonly Listed[], kind: ChannelKind): Listed[] =>
  channels.filter((channel) => kindOf(channel) === kind);

export const filterMessageChannels = <Listed extends OfKind>(channels: readonly Listed[]): Listed[] =>
  channels.filter((channel) => kindOf(channel) !== "voice");
