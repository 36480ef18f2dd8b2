/** Holds a store's refreshes back while its writes are under way, and makes up for them afterwards. */
export interface TaskSyncGuard {
  pendingMutations: number;
  /** The refresh that waits. Any number of missed ones come to one. */
  missed: (() => void) | null;
}

export const createTaskSyncGuard = (): TaskSyncGuard => ({ pendingMutations: 0, missed: null });

export const isTaskSyncBlocked = (guard: TaskSyncGuard): boolean => guard.pendingMutations > 0;

export async function withTaskSyncGuard<Answer>(guard: TaskSyncGuard, action: () => Promise<Answer>): Promise<Answer> {
  guard.pendingMutations += 1;
  try {
    return await action();
  } finally {
    guard.pendingMutations -= 1;
    const { missed } = guard;
    if (missed && !isTaskSyncBlocked(guard)) {
      guard.missed = null;
      missed();
    }
  }
}
