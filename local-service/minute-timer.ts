import { resumeWaitingRuns } from "./automations/engine";
import { makeRecurringTasks } from "./domains/recurring-tasks";
import type { Service } from "./state";

const MINUTE_MS = 60_000;

/** Jobs have to use `now` instead of the clock, because the control `runMinute` runs them for other times. */
type MinuteJob = (service: Service, now: Date) => void;

/** What the service does every minute. A domain adds its job here. */
const JOBS: readonly MinuteJob[] = [makeRecurringTasks, resumeWaitingRuns];

export function runMinute(service: Service, now: Date): void {
  for (const job of JOBS) {
    job(service, now);
  }
}

/** Returns a function that stops the timer. */
export function startMinuteTimer(service: Service): () => void {
  const timer = setInterval(() => {
    try {
      runMinute(service, new Date());
    } catch (error) {
      console.error("A job of the minute timer failed:", error);
    }
  }, MINUTE_MS);
  return () => clearInterval(timer);
}
