/** What a call's channel is called in a text; `fallback` stands for a blank name. */
export const callChannelLabel = (name: string | undefined, fallback: "channel" | "voice" = "channel"): string =>
  name?.trim() || fallback;
