import { registerClearableCache } from "./client-caches";
import { notifySessionRecovered } from "./session-buses";

const FIRST_WAIT_MS = 5000;
const LONGEST_WAIT_MS = 120_000;
/** Longer than any request takes to fail: a failure after this is of another outage. */
const QUIET_MS = 30_000;

let timer: ReturnType<typeof setTimeout> | undefined;
let waitMs = 0;
let retriedAt = Number.NEGATIVE_INFINITY;

// The next account loads everything anew.
registerClearableCache(() => {
  clearTimeout(timer);
  timer = undefined;
});

/** Nothing announces that a service is back. So all that has failed is tried again together, ever more rarely. */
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
