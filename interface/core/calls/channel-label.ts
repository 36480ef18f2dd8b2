/** The name of a call's channel in a text. `fallback` is used if the name is empty. */
export const callChannelLabel = (name: string | undefined, fallback: "channel" | "voice" = "channel"): string =>
  name?.trim() || fallback;
