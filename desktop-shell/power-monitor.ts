import { EventEmitter } from "node:events";

const BEAT_MS = 5000;
/** More than a busy machine is ever late by. */
const SLEEP_MS = 30_000;

/** Tells "resume". Timers stand still while the computer sleeps, and its clock doesn't. */
export const powerMonitor = new EventEmitter();

let lastBeat = Date.now();
setInterval(() => {
  const hasSlept = Date.now() - lastBeat > SLEEP_MS;
  lastBeat = Date.now();
  if (hasSlept) {
    powerMonitor.emit("resume");
  }
}, BEAT_MS).unref();
