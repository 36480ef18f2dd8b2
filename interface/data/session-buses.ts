import { createBus } from "../base/bus";

const accountReset = createBus();
const recovery = createBus();
const reauthentication = createBus();
const missedEvents = createBus();

/** Another account has signed in: drop all data and load it anew. */
export const subscribeAccountSessionReset = accountReset.subscribe;
export const notifyAccountSessionReset = accountReset.notify;

/** The network or the session is back: retry what failed. */
export const subscribeSessionRecovery = recovery.subscribe;

let recovering = false;

/** Does nothing when called by a listener of the same event, which would otherwise go on for ever. */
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

/** The same user has signed in again after the session expired: fetch everything anew. */
export const subscribeSessionReauthenticated = reauthentication.subscribe;

export function notifySessionReauthenticated(): void {
  reauthentication.notify();
  notifySessionRecovered();
}

/** The event stream is open again after a gap: data that relies on events may be out of date. */
export const subscribeEventsMissed = missedEvents.subscribe;
export const notifyEventsMissed = missedEvents.notify;
