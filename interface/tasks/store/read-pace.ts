import type { TasksChanged } from "../../data/data-events";
import { CACHE_STALE_MS } from "../../data/stale-cache";
import { TASK_PAGE_SIZE } from "./list-query";

/** Between two reads: five seconds for 5,000 tasks. */
const REST_MS_PER_TASK = 1;

/**
 * An event doesn't say which task has changed, so only the whole list tells. A long one costs too much to be read
 * for each. Its read is put off, never left out: an echo may be mistaken, or stand for more than the write itself.
 */
export function createReadPace(read: () => void) {
  let waiting: { at: number; timer: ReturnType<typeof setTimeout> } | undefined;
  let lastAt = Number.NEGATIVE_INFINITY;

  function cancel() {
    clearTimeout(waiting?.timer);
    waiting = undefined;
  }

  function readNow() {
    cancel();
    lastAt = performance.now();
    read();
  }

  return {
    /** Answers false where the list is short or the event this window's own: then there is nothing to wait for. */
    takes({ origin }: TasksChanged, taskCount: number): boolean {
      if (!origin || taskCount <= TASK_PAGE_SIZE) {
        return false;
      }
      const now = performance.now();
      const rested = lastAt + Math.min(taskCount * REST_MS_PER_TASK, CACHE_STALE_MS);
      const at = origin === "echo" || document.hidden ? now + CACHE_STALE_MS : rested;
      if (at <= now) {
        readNow();
      } else if (!waiting || at < waiting.at) {
        cancel();
        waiting = { at, timer: setTimeout(readNow, at - now) };
      }
      return true;
    },

    /** Answers how to end it. */
    start(): () => void {
      const catchUp = () => waiting && !document.hidden && readNow();
      document.addEventListener("visibilitychange", catchUp);
      return () => {
        document.removeEventListener("visibilitychange", catchUp);
        cancel();
      };
    },
  };
}
