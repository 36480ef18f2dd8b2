import { useSyncExternalStore } from "react";
import { createBus } from "../base/bus";
import { registerClearableCache } from "./client-caches";
import { onLeaving, sendInTurn, trackWrite } from "./pending-writes";

export const DEFERRED_DELETE_MS = 6000;

export interface DeferredDelete {
  ids: readonly string[];
  /** Deletes one record on the service. */
  run: (id: string) => Promise<unknown>;
  onError: (failure: unknown) => void;
  /** Called when the delete can no longer be undone: its time is up, it was undone, or the user is leaving. */
  onFinal?: () => void;
  delayMs?: number;
}

interface DeferredDeleteBatch extends DeferredDelete {
  timer: ReturnType<typeof setTimeout>;
}

/** Deletes that can still be undone, for one kind of record. They are sent after a delay, or when the user leaves. */
export function createDeferredDeletes() {
  const batches = new Set<DeferredDeleteBatch>();
  const { subscribe, notify } = createBus();
  /**
   * The records that lists must not show. Deleted ones stay in here, in case a list was fetched just before the delete.
   */
  let hiddenIds: ReadonlySet<string> = new Set();

  const getHiddenIds = () => hiddenIds;

  function setHidden(ids: Iterable<string>) {
    hiddenIds = new Set(ids);
    notify();
  }

  const showAgain = (ids: ReadonlySet<string>) => setHidden([...hiddenIds].filter((id) => !ids.has(id)));

  /** Hides the records at once and sends their deletes after the delay. */
  function defer(request: DeferredDelete): { undo: () => void } {
    onLeaving(flush);
    const batch: DeferredDeleteBatch = {
      ...request,
      ids: [...request.ids],
      timer: setTimeout(() => execute(batch), request.delayMs ?? DEFERRED_DELETE_MS),
    };
    batches.add(batch);
    setHidden([...hiddenIds, ...batch.ids]);
    return { undo: () => drop(batch) };
  }

  function take(batch: DeferredDeleteBatch): boolean {
    clearTimeout(batch.timer);
    const wasPending = batches.delete(batch);
    if (wasPending) {
      batch.onFinal?.();
    }
    return wasPending;
  }

  function drop(batch: DeferredDeleteBatch) {
    if (take(batch)) {
      showAgain(new Set(batch.ids));
    }
  }

  function execute(batch: DeferredDeleteBatch) {
    if (!take(batch)) {
      return;
    }
    const standing = new Set(batch.ids);
    const deleting = sendInTurn(batch.ids, async (id) => {
      await batch.run(id);
      standing.delete(id);
    });
    trackWrite(deleting).catch((failure: unknown) => {
      showAgain(standing);
      batch.onError(failure);
    });
  }

  function flush(): void {
    for (const batch of [...batches]) {
      execute(batch);
    }
  }

  /** Undoes all waiting deletes. Used when the session has expired: without a token they can't be sent. */
  function dropAll(): void {
    for (const batch of [...batches]) {
      drop(batch);
    }
  }

  registerClearableCache(() => {
    dropAll();
    setHidden([]);
  });

  return { defer, flush, dropAll, getHiddenIds, subscribe };
}

export const useHiddenIds = ({ subscribe, getHiddenIds }: ReturnType<typeof createDeferredDeletes>) =>
  useSyncExternalStore(subscribe, getHiddenIds);
