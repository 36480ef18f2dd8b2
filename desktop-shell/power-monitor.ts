import { EventEmitter } from "node:events";

const BEAT_MS = 5000;
/** If a timer is later than this, the computer was asleep. */
const SLEEP_MS = 30_000;

/** Sends "resume" after the computer was asleep. Timers stop during sleep, but the clock doesn't. */
export const powerMonitor = new EventEmitter();

let lastBeat = Date.now();
setInterval(() => {
  const hasSlept = Date.now() - lastBeat > SLEEP_MS;
  lastBeat = Date.now();
  if (hasSlept) {
    powerMonitor.emit("resume");
  }
}, BEAT_MS).unref();
