import {
  type AccountRegistrySnapshot,
  createEmptyAccountRegistry,
  MAX_STORED_ACCOUNTS,
  type UserProfile,
} from "@shared/account/profile";
import { AccountRegistryAtCapacityError } from "@shared/account/saved-accounts";
import { findAccountInRegistry, removeAccountFromRegistry, touchActiveAccountInRegistry } from "./account-registry";
import { type KeyringMultiAccountTokenStorage, LEGACY_USER_ID } from "./account-vault";

// Each of these reads, changes and saves, so each is called in a turn.

/** Ends a refresh token at the service. */
export type Revoke = (refreshToken: string) => Promise<unknown>;

async function registryWithActive(
  storage: KeyringMultiAccountTokenStorage,
  user: UserProfile,
): Promise<AccountRegistrySnapshot> {
  const before = await storage.getRegistry();
  if (before.accounts.length >= MAX_STORED_ACCOUNTS && !findAccountInRegistry(before, user.id)) {
    throw new AccountRegistryAtCapacityError();
  }
  return touchActiveAccountInRegistry(before, user);
}

/** Makes an account the active one, and saves it if it isn't yet. */
export async function touchStoredAccount(
  storage: KeyringMultiAccountTokenStorage,
  user: UserProfile,
): Promise<AccountRegistrySnapshot> {
  const registry = await registryWithActive(storage, user);
  await storage.saveRegistry(registry);
  return registry;
}

export async function persistAccountSession(
  storage: KeyringMultiAccountTokenStorage,
  user: UserProfile,
  refreshToken: string,
): Promise<AccountRegistrySnapshot> {
  const registry = await registryWithActive(storage, user);
  // The token first: should the process end in between, an active account without one would sign everybody out.
  await storage.setRefreshToken(user.id, refreshToken);
  await storage.saveRegistry(registry);
  return registry;
}

async function revokeStoredToken(
  storage: KeyringMultiAccountTokenStorage,
  userId: string,
  revoke: Revoke | undefined,
): Promise<void> {
  const refreshToken = await storage.getRefreshToken(userId);
  if (refreshToken) {
    // Signing out works without the service too: the token is forgotten here whatever it answers.
    await revoke?.(refreshToken).catch(() => {});
  }
}

/** Answers the accounts that are left, and which of them is active now. */
export async function removeStoredAccount(
  storage: KeyringMultiAccountTokenStorage,
  userId: string,
  revoke?: Revoke,
): Promise<AccountRegistrySnapshot> {
  const registry = removeAccountFromRegistry(await storage.getRegistry(), userId);
  await revokeStoredToken(storage, userId, revoke);
  await storage.deleteRefreshToken(userId);
  await storage.saveRegistry(registry);
  return registry;
}

async function removeAllStoredAccounts(storage: KeyringMultiAccountTokenStorage, revoke: Revoke): Promise<void> {
  for (const { userId } of (await storage.getRegistry()).accounts) {
    await revokeStoredToken(storage, userId, revoke);
  }
  await storage.deleteAllRefreshTokens();
  await storage.saveRegistry(createEmptyAccountRegistry());
}

/** Nothing is left that could sign this device in: no saved account, none of this run and no legacy token. */
export async function logoutAllStoredAccounts(storage: KeyringMultiAccountTokenStorage, revoke: Revoke): Promise<void> {
  for (const userId of [await storage.getActiveUserId(), LEGACY_USER_ID]) {
    if (userId) {
      await revokeStoredToken(storage, userId, revoke);
      await storage.deleteRefreshToken(userId);
    }
  }
  await removeAllStoredAccounts(storage, revoke);
}

/** Without an active account the device's legacy token is what signs it in, so that one goes. */
export async function logoutActiveStoredAccount(
  storage: KeyringMultiAccountTokenStorage,
  revoke: Revoke,
): Promise<AccountRegistrySnapshot> {
  return removeStoredAccount(storage, (await storage.getActiveUserId()) ?? LEGACY_USER_ID, revoke);
}
