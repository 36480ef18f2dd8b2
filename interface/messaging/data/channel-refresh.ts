import { createStateCell } from "../../base/state-cell";
import { isDataFetchPaused } from "../../data/fetch-pause";
import { CACHE_STALE_MS } from "../../data/stale-cache";

const MESSAGE_SYNC_DEBOUNCE_MS = 300;
const MESSAGE_SYNC_MIN_REFETCH_MS = 5000;

/** When a channel's newest page is read. A change may be put off, but is never left out. */
export function createChannelRefresh(readRecent: () => Promise<void>) {
  /** Why the channel couldn't be opened. A failed read of an open channel isn't told. */
  const cell = createStateCell<{ failed: { failure: unknown } | null }>({ failed: null });
  let watchers = 0;
  let askedAt = Number.NEGATIVE_INFINITY;
  /** The first and the last change that no read has been asked for yet. */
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
      // The device's clock may have been put back.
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

  /** The end of a pause is a recovery, which reads again. */
  function readQuietly() {
    if (!isDataFetchPaused()) {
      read().catch(() => {});
    }
  }

  const isBehind = () => changes !== null || hasFailed;

  /** Reads unless what is held is fresh. Rejects when that read fails. */
  const load = async () => (running || isBehind() || Date.now() - askedAt >= CACHE_STALE_MS ? read() : undefined);

  return {
    cell,
    load,

    /** Keeps the channel current until the returned function is called. */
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

    /** After an outage there is no rest to wait for. */
    catchUp() {
      if (watchers > 0 && isBehind()) {
        readQuietly();
      }
    },
  };
}
