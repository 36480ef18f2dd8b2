import type { DeleteAccountRequest } from "@shared/account/account-changes";
import { AccountNotFoundError } from "@shared/account/saved-accounts";
import type { AuthSessionChangeReason, AuthSessionSnapshot } from "@shared/ipc/session";
import { findAccountInRegistry } from "./account-registry";
import { clearRememberedPassword, desktopAccountVault } from "./account-vault";
import type { AuthSessionManager } from "./session";
import { logoutActiveStoredAccount, logoutAllStoredAccounts, removeStoredAccount } from "./stored-accounts";
import { inTurn } from "./turns";

const revokeAt = (session: AuthSessionManager) => (refreshToken: string) => session.client.logout({ refreshToken });

/** The active account has gone. The one used before takes its place, if its own session still lives. */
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
      // Whoever wanted to go has gone all the same. The other account stays saved and asks for its password.
    }
  }
  await session.clearSession(reason);
  return session.getSession();
}

export async function logout(session: AuthSessionManager): Promise<AuthSessionSnapshot> {
  session.disownPending();
  const nextUserId = await inTurn(async () => {
    const { activeUserId } = await logoutActiveStoredAccount(desktopAccountVault, revokeAt(session));
    session.forgetUser();
    return activeUserId;
  });
  return goOnWith(session, nextUserId, "sync");
}

export async function logoutAll(session: AuthSessionManager): Promise<AuthSessionSnapshot> {
  session.disownPending();
  await inTurn(() => logoutAllStoredAccounts(desktopAccountVault, revokeAt(session)));
  return goOnWith(session, null, "sync");
}

/** Signs a saved account out on this device, whether it is the active one or not. */
export async function removeSavedAccount(session: AuthSessionManager, userId: string): Promise<AuthSessionSnapshot> {
  const { isActive, nextUserId } = await inTurn(async () => {
    const isActive = userId === (await desktopAccountVault.getActiveUserId());
    if (!isActive && !findAccountInRegistry(await desktopAccountVault.getRegistry(), userId)) {
      throw new AccountNotFoundError();
    }
    const { activeUserId } = await removeStoredAccount(desktopAccountVault, userId, revokeAt(session));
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
  // The account is gone, whatever the credential store says to that.
  const nextUserId = await inTurn(async () => {
    await clearRememberedPassword().catch(() => {});
    return userId ? (await removeStoredAccount(desktopAccountVault, userId)).activeUserId : null;
  }).catch(() => null);
  return goOnWith(session, nextUserId, "deleted");
}
