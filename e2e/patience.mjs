/** How long a test waits for something to show. A request that gets no answer is given up, and made anew, within it. */
export const PATIENCE_MS = 30_000;
