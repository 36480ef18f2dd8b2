/** How long a test waits for something to appear. In that time, the client repeats a request that got no answer. */
export const PATIENCE_MS = 30_000;
