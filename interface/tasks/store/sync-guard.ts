/** Postpones the refreshes of a store's list while writes are running. */
export interface TaskSyncGuard {
  pendingMutations: number;
  /** The postponed refresh, if any. However many were postponed, the list is read once. */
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
