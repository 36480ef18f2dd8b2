import type { AuthSessionSnapshot } from "@shared/ipc/session";
import { desktopAccountVault } from "./account-vault";
import type { AuthSessionManager } from "./session";
import { logoutActiveStoredAccount } from "./stored-accounts";
import { inTurn } from "./turns";

/** Signs out the active account. The one used before it takes its place, if its own session still lives. */
export async function logout(session: AuthSessionManager): Promise<AuthSessionSnapshot> {
  session.disownPending();
  const { nextActiveUserId } = await inTurn(() =>
    logoutActiveStoredAccount(desktopAccountVault, (refreshToken) => session.client.logout({ refreshToken })),
  );
  if (nextActiveUserId !== null) {
    try {
      await session.resumeAccount(nextActiveUserId);
      return session.getSession();
    } catch {
      // Signing out has worked all the same. The other account stays saved and asks for its password.
    }
  }
  await session.clearSession("sync");
  return session.getSession();
}
