import type { Channel } from "@shared/teams/channels";

/** A task belongs to a channel that people write in. */
export const buildChannelOptions = (channels: readonly Channel[]) =>
  channels.filter(({ kind }) => kind === "text").map(({ id, name }) => ({ value: id, label: `#${name}` }));
