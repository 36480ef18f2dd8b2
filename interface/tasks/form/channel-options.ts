import type { Channel } from "@shared/teams/channels";

/** Tasks can only belong to channels with text messages. */
export const buildChannelOptions = (channels: readonly Channel[]) =>
  channels.filter(({ kind }) => kind === "text").map(({ id, name }) => ({ value: id, label: `#${name}` }));
