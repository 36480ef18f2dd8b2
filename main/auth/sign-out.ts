import type { DeleteAccountRequest } from "@shared/account/account-changes";
import { AccountNotFoundError } from "@shared/account/saved-accounts";
import type { AuthSessionChangeReason, AuthSessionSnapshot } from "@shared/ipc/session";
import { holdQuitFor } from "../services/running-writes";
import { findAccountInRegistry } from "./account-registry";
import { clearRememberedPassword, desktopAccountVault, LEGACY_USER_ID } from "./account-vault";
import type { AuthSessionManager } from "./session";
import { inTurn } from "./turns";

/** The id of the signed-in user. The credential store may still have another account as the active one. */
const findActiveUserId = async (session: AuthSessionManager) =>
  session.getSession().user?.id ?? desktopAccountVault.getActiveUserId();

/** Runs a step in turn. The client doesn't quit before the step has ended and its tokens are revoked. */
const inTurnBeforeQuit = <Result>(step: () => Promise<Result>) => holdQuitFor(inTurn(step));

/** After a sign-out, signs in the account that was used before, if its session is still valid. */
async function goOnWith(
  session: AuthSessionManager,
  nextUserId: string | null,
  reason: AuthSessionChangeReason,
): Promise<AuthSessionSnapshot> {
  if (nextUserId !== null) {
    try {
      await session.resumeAccount(nextUserId);
      return session.getSession();
    } catch {
      // The sign-out itself has succeeded. The next account stays saved and has to enter its password.
    }
  }
  await session.clearSession(reason);
  return session.getSession();
}

export async function logout(session: AuthSessionManager): Promise<AuthSessionSnapshot> {
  session.disownPending();
  const nextUserId = await inTurnBeforeQuit(async () => {
    // A device that signed in before accounts were saved has no active account, only a legacy token: that is deleted.
    const { activeUserId } = await desktopAccountVault.signOut((await findActiveUserId(session)) ?? LEGACY_USER_ID);
    session.forgetUser();
    return activeUserId;
  });
  return goOnWith(session, nextUserId, "sync");
}

export async function logoutAll(session: AuthSessionManager): Promise<AuthSessionSnapshot> {
  session.disownPending();
  await inTurnBeforeQuit(() => desktopAccountVault.signOutEveryone());
  return goOnWith(session, null, "sync");
}

/** Signs a saved account out on this device, whether it is the active one or not. */
export async function removeSavedAccount(session: AuthSessionManager, userId: string): Promise<AuthSessionSnapshot> {
  const { isActive, nextUserId } = await inTurnBeforeQuit(async () => {
    const isActive = userId === (await findActiveUserId(session));
    if (!isActive && !findAccountInRegistry(await desktopAccountVault.getRegistry(), userId)) {
      throw new AccountNotFoundError();
    }
    const { activeUserId } = await desktopAccountVault.signOut(userId);
    if (isActive) {
      session.forgetUser();
    }
    return { isActive, nextUserId: activeUserId };
  });
  if (isActive) {
    return goOnWith(session, nextUserId, "account-removed");
  }
  await session.listAccounts();
  session.emitSessionChange("account-removed", { restartSync: false });
  return session.getSession();
}

/** Deletes the signed-in user's account for good. */
export async function deleteAccount(
  session: AuthSessionManager,
  payload: DeleteAccountRequest,
): Promise<AuthSessionSnapshot> {
  const userId = await session.withAuthenticatedRequest(async () => {
    const { user } = session.getSession();
    await session.client.deleteAccount(payload);
    return user?.id;
  });
  session.forgetUser();
  // The service has deleted the account, so a failing credential store must not turn this into an error.
  const nextUserId = await inTurnBeforeQuit(async () => {
    await clearRememberedPassword().catch(() => {});
    if (!userId) {
      return null;
    }
    // The service has revoked its tokens with the account.
    await desktopAccountVault.deleteRefreshToken(userId).catch(() => {});
    return (await desktopAccountVault.signOut(userId)).activeUserId;
  });
  return goOnWith(session, nextUserId, "deleted");
}
