/** Tells whether the user's own changes are being sent. A list from the service may then be older than they are. */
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
