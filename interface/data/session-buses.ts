import { createBus } from "../base/bus";

const accountReset = createBus();
const recovery = createBus();
const reauthentication = createBus();
const missedEvents = createBus();

/** Another account is signed in: drop everything and load it anew. */
export const subscribeAccountSessionReset = accountReset.subscribe;
export const notifyAccountSessionReset = accountReset.notify;

/** The network or the session came back: retry what failed. */
export const subscribeSessionRecovery = recovery.subscribe;

let recovering = false;

/** A listener that causes another recovery starts no second round. */
export function notifySessionRecovered(): void {
  if (recovering) {
    return;
  }
  recovering = true;
  try {
    recovery.notify();
  } finally {
    recovering = false;
  }
}

/** The same user signed in again after the session had expired: fetch everything anew. */
export const subscribeSessionReauthenticated = reauthentication.subscribe;

export function notifySessionReauthenticated(): void {
  reauthentication.notify();
  notifySessionRecovered();
}

/** The event stream is back after a gap: whatever events keep current may be behind. */
export const subscribeEventsMissed = missedEvents.subscribe;
export const notifyEventsMissed = missedEvents.notify;
