import { isRecent } from "@shared/common/is-recent";
import { registerClearableCache } from "./client-caches";
import { notifySessionRecovered, subscribeSessionRecovery } from "./session-buses";

const FIRST_WAIT_MS = 5000;
const LONGEST_WAIT_MS = 120_000;
/** Longer than any request takes to fail. A failure that comes later than this belongs to a new outage. */
const QUIET_MS = 30_000;

let timer: ReturnType<typeof setTimeout> | undefined;
let waitMs = 0;
let retriedAt = Number.NEGATIVE_INFINITY;

/** The last attempt, whatever has caused it. */
let attemptedAt = Number.NEGATIVE_INFINITY;
subscribeSessionRecovery(() => {
  attemptedAt = Date.now();
});

// The next account loads everything anew anyway.
registerClearableCache(() => {
  clearTimeout(timer);
  timer = undefined;
});

/**
 * Schedules another attempt for everything that has failed. The service doesn't announce that it is back, so the
 * attempts go on, with growing pauses.
 */
export function retryLater(): void {
  if (timer !== undefined) {
    return;
  }
  waitMs = Date.now() - retriedAt > QUIET_MS ? FIRST_WAIT_MS : Math.min(2 * waitMs, LONGEST_WAIT_MS);
  timer = setTimeout(() => {
    timer = undefined;
    retriedAt = Date.now();
    notifySessionRecovered();
  }, waitMs);
}

/**
 * For when the service answers again. Retries at once, unless that was just done: while some requests are answered and
 * others are lost, each attempt would otherwise cause the next.
 */
export function retrySoon(): void {
  if (isRecent(attemptedAt, FIRST_WAIT_MS)) {
    retryLater();
  } else {
    notifySessionRecovered();
  }
}
