import { createStateCell } from "../../base/state-cell";

/** Shared by the list of messages and the rest of the conversation. Created anew each time a channel is opened. */
export const createScrollState = () => ({
  cell: createStateCell({
    atBottom: true,
    /** True if there are new messages below the visible ones. */
    hasPendingMessages: false,
  }),
  /** Set by the list while it is mounted. */
  scrollToBottom(_behavior: "instant" | "smooth") {},
});

export type ScrollState = ReturnType<typeof createScrollState>;
