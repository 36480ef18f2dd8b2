import { isDeepStrictEqual } from "node:util";
import {
  type AccountRegistrySnapshot,
  accountRegistrySnapshotSchema,
  createEmptyAccountRegistry,
  MAX_STORED_ACCOUNTS,
  type StoredAccountSummary,
  type UserProfile,
} from "@shared/account/profile";

export function parseAccountRegistry(text: string): AccountRegistrySnapshot {
  try {
    return accountRegistrySnapshotSchema.parse(JSON.parse(text));
  } catch {
    return createEmptyAccountRegistry();
  }
}

const sortAccountsByLastUsed = (accounts: readonly StoredAccountSummary[]): StoredAccountSummary[] =>
  accounts.toSorted((one, other) => Date.parse(other.lastUsedAt) - Date.parse(one.lastUsedAt));

export const storedAccountSummaryFromUser = (
  { id, email, displayName, avatarUrl }: UserProfile,
  lastUsedAt = new Date().toISOString(),
): StoredAccountSummary => ({ userId: id, email, displayName, avatarUrl, lastUsedAt });

export const findAccountInRegistry = (
  { accounts }: AccountRegistrySnapshot,
  userId: string,
): StoredAccountSummary | undefined => accounts.find((account) => account.userId === userId);

export function upsertAccountInRegistry(
  { accounts }: AccountRegistrySnapshot,
  account: StoredAccountSummary,
): AccountRegistrySnapshot {
  const others = accounts.filter(({ userId }) => userId !== account.userId);
  return {
    activeUserId: account.userId,
    accounts: sortAccountsByLastUsed([account, ...others]).slice(0, MAX_STORED_ACCOUNTS),
  };
}

/** Returns the same registry if only the time would change: it only sets the order, and saving may take seconds. */
export function touchActiveAccountInRegistry(
  registry: AccountRegistrySnapshot,
  user: UserProfile,
): AccountRegistrySnapshot {
  const [first] = registry.accounts;
  const isUnchanged =
    registry.activeUserId === user.id &&
    isDeepStrictEqual(first, storedAccountSummaryFromUser(user, first?.lastUsedAt));
  return isUnchanged ? registry : upsertAccountInRegistry(registry, storedAccountSummaryFromUser(user));
}

export const removeAccountFromRegistry = (
  registry: AccountRegistrySnapshot,
  userId: string,
): AccountRegistrySnapshot => ({
  activeUserId: nextActiveUserIdAfterRemoval(registry, userId),
  accounts: registry.accounts.filter((account) => account.userId !== userId),
});

export function nextActiveUserIdAfterRemoval(
  { activeUserId, accounts }: AccountRegistrySnapshot,
  userId: string,
): string | null {
  if (activeUserId !== userId) {
    return activeUserId;
  }
  return sortAccountsByLastUsed(accounts.filter((account) => account.userId !== userId))[0]?.userId ?? null;
}

/** Drops the oldest accounts of a registry that holds more than this version allows. */
export function normalizeAccountRegistry(registry: AccountRegistrySnapshot): AccountRegistrySnapshot {
  if (registry.accounts.length <= MAX_STORED_ACCOUNTS) {
    return registry;
  }
  const accounts = sortAccountsByLastUsed(registry.accounts).slice(0, MAX_STORED_ACCOUNTS);
  const activeStays = accounts.some(({ userId }) => userId === registry.activeUserId);
  return { activeUserId: activeStays ? registry.activeUserId : (accounts[0]?.userId ?? null), accounts };
}

export const removedAccountUserIdsAfterNormalize = (
  before: AccountRegistrySnapshot,
  after: AccountRegistrySnapshot,
): string[] => before.accounts.map(({ userId }) => userId).filter((userId) => !findAccountInRegistry(after, userId));
