import { createStateCell } from "../../base/state-cell";

/** How a timeline's scrolling and the rest of its conversation speak to each other. One for each visit of a channel. */
export const createScrollState = () => ({
  cell: createStateCell({
    atBottom: true,
    /** Messages have arrived below the view. */
    hasPendingMessages: false,
  }),
  /** Set by the list while it is drawn. */
  scrollToBottom(_behavior: "instant" | "smooth") {},
});

export type ScrollState = ReturnType<typeof createScrollState>;
