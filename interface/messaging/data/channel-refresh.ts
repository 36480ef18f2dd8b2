import { isRecent } from "@shared/common/is-recent";
import { createStateCell } from "../../base/state-cell";
import { isDataFetchPaused } from "../../data/fetch-pause";
import { CACHE_STALE_MS } from "../../data/stale-cache";

const MESSAGE_SYNC_DEBOUNCE_MS = 300;
const MESSAGE_SYNC_MIN_REFETCH_MS = 5000;

/**
 * Decides when to reload the newest page of a channel. After a change, a reload may be delayed but is never skipped.
 */
export function createChannelRefresh(readRecent: () => Promise<void>) {
  /** The error of opening the channel. Errors of later reloads aren't shown. */
  const cell = createStateCell<{ failed: { failure: unknown } | null }>({ failed: null });
  let watchers = 0;
  let askedAt = Number.NEGATIVE_INFINITY;
  /** The times of the first and last change since the latest request. */
  let changes: { firstAt: number; lastAt: number } | null = null;
  let hasFailed = false;
  let running: Promise<void> | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function schedule() {
    clearTimeout(timer);
    if (changes && watchers > 0 && !running) {
      const quietAt = Math.min(
        changes.lastAt + MESSAGE_SYNC_DEBOUNCE_MS,
        changes.firstAt + MESSAGE_SYNC_MIN_REFETCH_MS,
      );
      const dueAt = Math.max(quietAt, askedAt + MESSAGE_SYNC_MIN_REFETCH_MS);
      // Limited, in case the device's clock was set back.
      timer = setTimeout(readQuietly, Math.min(dueAt - Date.now(), MESSAGE_SYNC_MIN_REFETCH_MS));
    }
  }

  function read(): Promise<void> {
    if (!running) {
      clearTimeout(timer);
      changes = null;
      askedAt = Date.now();
      running = readRecent()
        .then(
          () => {
            hasFailed = false;
            cell.set({ failed: null });
          },
          (failure: unknown) => {
            hasFailed = true;
            throw failure;
          },
        )
        .finally(() => {
          running = undefined;
          schedule();
        });
    }
    return running;
  }

  /** When fetching continues after a pause, the channel is reloaded anyway. */
  function readQuietly() {
    if (!isDataFetchPaused()) {
      read().catch(() => {});
    }
  }

  const isBehind = () => changes !== null || hasFailed;

  /** Asks the service unless the messages are fresh. Rejects on errors. */
  const load = async () => (running || isBehind() || !isRecent(askedAt, CACHE_STALE_MS) ? read() : undefined);

  return {
    cell,
    load,

    /** Keeps the channel up to date until the returned function is called. */
    watch(): () => void {
      watchers += 1;
      load().catch((failure: unknown) => cell.set({ failed: { failure } }));
      return () => {
        watchers -= 1;
        schedule();
      };
    },

    outdate() {
      changes = { firstAt: changes?.firstAt ?? Date.now(), lastAt: Date.now() };
      schedule();
    },

    /** Reloads at once after an outage. */
    catchUp() {
      if (watchers > 0 && isBehind()) {
        readQuietly();
      }
    },
  };
}
