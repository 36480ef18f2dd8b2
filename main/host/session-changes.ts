import type { AuthSessionChangeReason, AuthSessionSnapshot } from "@shared/ipc/session";
import { readSuspensionDetails } from "../auth/auth-failure";
import { waitUntilUnlocked } from "../auth/credential-store";
import type { AuthSessionManager } from "../auth/session";
import type { SessionChangeOptions } from "../auth/signed-in-state";
import { getMainWindow } from "../base/main-window";
import { push } from "../base/push";
import { forgetInflight } from "../services/shared-reads";
import type { SyncConnectionManager } from "./sync-connection";

let knownUserId: string | null = null;
let hadUser = false;
let syncConnection: SyncConnectionManager | null = null;

/** Makes the event stream follow the signed-in user from now on. */
export function setSyncConnection(manager: SyncConnectionManager): void {
  syncConnection = manager;
}

export function onSessionChanged(
  snapshot: AuthSessionSnapshot,
  reason: AuthSessionChangeReason,
  { suspensionDetails, restartSync }: SessionChangeOptions = {},
): void {
  const userId = snapshot.user?.id ?? null;
  hadUser ||= userId !== null;
  if (userId !== knownUserId) {
    knownUserId = userId;
    forgetInflight();
  }
  push(getMainWindow(), "auth:sessionChanged", {
    ...snapshot,
    reason,
    ...(suspensionDetails !== undefined && { suspensionDetails }),
  });
  syncConnection?.followSession(userId, restartSync);
}

/** Handles a request that failed because the account is suspended. */
export function reactToSuspension(session: AuthSessionManager, failure: unknown): void {
  const snapshot = session.getSession();
  if (snapshot.user || snapshot.accessTokenReady) {
    session.handleAccountSuspended(failure);
  } else {
    push(getMainWindow(), "auth:sessionChanged", {
      ...snapshot,
      reason: "suspended",
      suspensionDetails: readSuspensionDetails(failure),
    });
  }
}

export async function restoreStoredSession(session: AuthSessionManager): Promise<void> {
  if (!session.getSession().user && (await session.hasStoredRefreshToken())) {
    await session.refresh();
  }
}

/** If the credential store is locked, this goes on when the user has unlocked it, unless somebody has signed in. */
export async function restoreSessionAtStart(session: AuthSessionManager): Promise<void> {
  await restoreStoredSession(session);
  if ((await waitUntilUnlocked()) && !hadUser) {
    await restoreStoredSession(session);
  }
}
