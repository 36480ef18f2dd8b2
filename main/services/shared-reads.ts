/** Equal reads that run at the same time share one request. Nothing is kept once it has settled. */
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

/** A read that began before a write, or for another account, must not answer a later one. */
export function forgetInflight(prefix = ""): void {
  for (const key of inFlight.keys()) {
    if (key.startsWith(prefix)) {
      inFlight.delete(key);
    }
  }
}
