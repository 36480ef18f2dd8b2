/** While the user's own changes are on their way, what the service says of the list may be older than they are. */
export interface TeamsSyncGuard {
  pendingMutations: number;
}

export const createTeamsSyncGuard = (): TeamsSyncGuard => ({ pendingMutations: 0 });

export const isTeamsSyncBlocked = (guard: TeamsSyncGuard): boolean => guard.pendingMutations > 0;

export async function withTeamsSyncGuard<Result>(
  guard: TeamsSyncGuard,
  action: () => Promise<Result>,
): Promise<Result> {
  guard.pendingMutations += 1;
  try {
    return await action();
  } finally {
    guard.pendingMutations -= 1;
  }
}
