const RESTART_COUNTDOWN_MS = 90_000;
const TICK_MS = 1000;

interface RestartCountdown {
  /** Starts the countdown unless it is running. */
  ensure(): void;
  stop(): void;
  setPaused(paused: boolean): void;
  view(): { remainingMs: number; paused: boolean } | null;
}

/** Counts seconds instead of comparing times. Otherwise a device that wakes up could restart the client at once. */
export function createRestartCountdown(on: { change(): void; end(): void }): RestartCountdown {
  /** Null while stopped. It stays at 0 after the end. */
  let remainingMs: number | null = null;
  let timer: NodeJS.Timeout | undefined;
  let paused = false;

  const tick = () => {
    if (paused || remainingMs === null) {
      return;
    }
    remainingMs -= TICK_MS;
    on.change();
    if (remainingMs <= 0) {
      clearInterval(timer);
      on.end();
    }
  };

  return {
    ensure() {
      if (remainingMs === null) {
        remainingMs = RESTART_COUNTDOWN_MS;
        timer = setInterval(tick, TICK_MS);
        on.change();
      }
    },
    stop() {
      if (remainingMs !== null) {
        remainingMs = null;
        clearInterval(timer);
        on.change();
      }
    },
    setPaused(next) {
      paused = next;
      if (remainingMs !== null) {
        on.change();
      }
    },
    view: () => (remainingMs === null ? null : { remainingMs, paused }),
  };
}
