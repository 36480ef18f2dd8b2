/** Requests that are under way. Identical reads at the same time share one. */
const inFlight = new Map<string, Promise<unknown>>();

export function dedupeInflight<Answer>(key: string, operation: () => Promise<Answer>): Promise<Answer>;
export function dedupeInflight(key: string, operation: () => Promise<unknown>): Promise<unknown> {
  const running = inFlight.get(key);
  if (running) {
    return running;
  }
  const started = operation().finally(() => {
    if (inFlight.get(key) === started) {
      inFlight.delete(key);
    }
  });
  inFlight.set(key, started);
  return started;
}

/** Forgets running reads, so that later ones don't share a request from before a write or a change of account. */
export function forgetInflight(prefix = ""): void {
  for (const key of inFlight.keys()) {
    if (key.startsWith(prefix)) {
      inFlight.delete(key);
    }
  }
}
