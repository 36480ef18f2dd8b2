import { parseAccountSuspensionDetails } from "@shared/account/sign-in";
import type { AuthSessionChangeReason, AuthSessionSnapshot } from "@shared/ipc/session";
import type { AuthSessionManager } from "../auth/session";
import type { SessionChangeOptions } from "../auth/signed-in-state";
import { forgetInflight } from "../services/shared-reads";
import { getMainWindow } from "./main-window";
import { push } from "./push";

let knownUserId: string | null = null;

export function onSessionChanged(
  snapshot: AuthSessionSnapshot,
  reason: AuthSessionChangeReason,
  { suspensionDetails }: SessionChangeOptions = {},
): void {
  const userId = snapshot.user?.id ?? null;
  if (userId !== knownUserId) {
    knownUserId = userId;
    forgetInflight();
  }
  push(getMainWindow(), "auth:sessionChanged", {
    ...snapshot,
    reason,
    ...(suspensionDetails !== undefined && { suspensionDetails }),
  });
}

/** The reaction to a request that failed because the account is suspended. */
export function reactToSuspension(session: AuthSessionManager, details: Record<string, unknown> | undefined): void {
  const snapshot = session.getSession();
  if (snapshot.user || snapshot.accessTokenReady) {
    session.handleAccountSuspended({ details });
  } else {
    push(getMainWindow(), "auth:sessionChanged", {
      ...snapshot,
      reason: "suspended",
      suspensionDetails: parseAccountSuspensionDetails(details),
    });
  }
}

export async function restoreStoredSession(session: AuthSessionManager): Promise<void> {
  if (!session.getSession().user && (await session.hasStoredRefreshToken())) {
    await session.refresh();
  }
}
