import type { Task } from "@shared/productivity/tasks";
import { useSyncExternalStore } from "react";
import { createBus } from "../../base/bus";
import { registerClearableCache } from "../../data/client-caches";
import { onLeaving, sendInTurn, trackWrite } from "../../data/pending-writes";
import { resolveTaskId } from "./task-ids";

export const DEFERRED_DELETE_MS = 6000;

interface DeferredDelete {
  ids: readonly string[];
  /** Deletes one. */
  run: (id: string) => Promise<unknown>;
  onError: (failure: unknown) => void;
  /** It can't be undone any more, for whatever reason. */
  onFinal?: () => void;
  delayMs?: number;
}

interface DeferredDeleteBatch extends DeferredDelete {
  timer: ReturnType<typeof setTimeout>;
}

const batches = new Set<DeferredDeleteBatch>();
const { subscribe, notify } = createBus();
/** A deleted task stays among them, so that no list fetched a moment too early shows it again. */
let hiddenIds: ReadonlySet<string> = new Set();

export const getHiddenTaskIds = () => hiddenIds;
export const subscribeHiddenTaskIds = subscribe;
export const useHiddenTaskIds = () => useSyncExternalStore(subscribe, getHiddenTaskIds);

export function withoutHiddenTasks(tasks: readonly Task[], hidden: ReadonlySet<string>): readonly Task[] {
  if (hidden.size === 0) {
    return tasks;
  }
  const ids = new Set([...hidden].map(resolveTaskId));
  const shown = tasks.filter(({ id }) => !ids.has(id));
  return shown.length === tasks.length ? tasks : shown;
}

function setHidden(ids: Iterable<string>) {
  hiddenIds = new Set(ids);
  notify();
}

const showAgain = (ids: ReadonlySet<string>) => setHidden([...hiddenIds].filter((id) => !ids.has(id)));

/** Hides the tasks in every store at once and deletes them later. */
export function deferTaskDelete(request: DeferredDelete): { undo: () => void } {
  onLeaving(flushDeferredTaskDeletes);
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

export function flushDeferredTaskDeletes(): void {
  for (const batch of [...batches]) {
    execute(batch);
  }
}

/** For a session that has ended by itself: there is no token to send them with. */
export function dropDeferredTaskDeletes(): void {
  for (const batch of [...batches]) {
    drop(batch);
  }
}

registerClearableCache(() => {
  dropDeferredTaskDeletes();
  setHidden([]);
});
