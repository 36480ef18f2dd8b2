import { type AccountRegistrySnapshot, createEmptyAccountRegistry } from "@shared/account/profile";
import {
  normalizeAccountRegistry,
  parseAccountRegistry,
  removeAccountFromRegistry,
  removedAccountUserIdsAfterNormalize,
} from "./account-registry";
import { askCredential, deleteCredential, UNANSWERED, type Unanswered, writeCredential } from "./credential-store";
import { UnfinishedSignOuts } from "./unfinished-sign-outs";

const ACCOUNT_REGISTRY_KEY = "account-registry";
const AUTH_REFRESH_TOKEN_ACCOUNT = "refresh-token";
const AUTH_LOGIN_PASSWORD_ACCOUNT = "login-password";

/** The id for the single account of a device that signed in before accounts were saved. */
export const LEGACY_USER_ID = "__legacy__";

/** Stands for all saved accounts in the list of sign-outs while the registry can't be read. */
const EVERY_USER_ID = "__every__";

export const getAuthServiceName = (): string => process.env.TARNIVEX_E2E_KEYRING_SERVICE?.trim() || "tarnivex-desktop";

const refreshTokenAccountForUser = (userId: string): string =>
  userId === LEGACY_USER_ID ? AUTH_REFRESH_TOKEN_ACCOUNT : `${AUTH_REFRESH_TOKEN_ACCOUNT}:${userId}`;

const askStoredToken = (userId: string) => askCredential(getAuthServiceName(), refreshTokenAccountForUser(userId));
const deleteStoredToken = (userId: string) =>
  deleteCredential(getAuthServiceName(), refreshTokenAccountForUser(userId));

/**
 * The saved accounts and their refresh tokens. Where the credential store is missing, fails or is slow, a change that
 * it has not confirmed holds until the client quits. A sign-out is repeated until the store has confirmed it.
 */
export class KeyringMultiAccountTokenStorage {
  private readonly unconfirmedTokens = new Map<string, string>();
  private readonly signOuts = new UnfinishedSignOuts();
  /**
   * Read once, since a profile picture takes dozens of entries and no other process writes them.
   * Null until it has been read: saving before that would erase the accounts.
   */
  private registry: { value: AccountRegistrySnapshot; confirmed: boolean } | null = null;
  /** The user who is signed in although the registry can't be read, and so can't be saved. */
  private activeForThisRun: string | null = null;
  private revoke: (refreshToken: string) => void = () => {};

  /** Sets what revokes the token of a signed-out account at the service. */
  revokeWith(revoke: (refreshToken: string) => void): void {
    this.revoke = revoke;
  }

  async getRegistry(): Promise<AccountRegistrySnapshot> {
    if (!this.registry) {
      await this.readRegistry();
      await this.finishSignOuts();
    }
    return this.knownRegistry;
  }

  private get knownRegistry(): AccountRegistrySnapshot {
    return this.registry?.value ?? createEmptyAccountRegistry();
  }

  private async readRegistry(): Promise<void> {
    const text = await askCredential(getAuthServiceName(), ACCOUNT_REGISTRY_KEY);
    if (text === UNANSWERED) {
      return;
    }
    const stored = text ? parseAccountRegistry(text) : createEmptyAccountRegistry();
    const value = normalizeAccountRegistry(stored);
    this.registry = { value, confirmed: value === stored };
    this.signOuts.add(removedAccountUserIdsAfterNormalize(stored, value));
  }

  /** Returns whether the store has confirmed it. */
  private async writeRegistry(value: AccountRegistrySnapshot): Promise<boolean> {
    if (this.registry?.value !== value || !this.registry.confirmed) {
      const { activeUserId, accounts } = value;
      const text = JSON.stringify({ activeUserId, accounts });
      this.registry = { value, confirmed: await writeCredential(getAuthServiceName(), ACCOUNT_REGISTRY_KEY, text) };
    }
    return this.registry.confirmed;
  }

  /** Saves a registry whose active account has just signed in. */
  async saveRegistry(registry: AccountRegistrySnapshot): Promise<void> {
    if (!this.registry) {
      this.activeForThisRun = registry.activeUserId;
      return;
    }
    await this.writeRegistry(registry);
    this.activeForThisRun = null;
  }

  async getActiveUserId(): Promise<string | null> {
    return this.activeForThisRun ?? (await this.getRegistry()).activeUserId;
  }

  async askRefreshToken(userId: string): Promise<string | null | Unanswered> {
    return (
      this.unconfirmedTokens.get(userId) ?? (this.signOuts.userIds.includes(userId) ? null : askStoredToken(userId))
    );
  }

  async getRefreshToken(userId: string): Promise<string | null> {
    const token = await this.askRefreshToken(userId);
    return token === UNANSWERED ? null : token;
  }

  async setRefreshToken(userId: string, token: string): Promise<void> {
    this.unconfirmedTokens.set(userId, token);
    if (await writeCredential(getAuthServiceName(), refreshTokenAccountForUser(userId), token)) {
      this.unconfirmedTokens.delete(userId);
      this.signOuts.remove([userId]);
    }
  }

  /** Deletes a token that no longer works. Its account stays saved. */
  async deleteRefreshToken(userId: string): Promise<void> {
    this.unconfirmedTokens.delete(userId);
    await deleteStoredToken(userId);
  }

  /** Never rejects: the accounts count as signed out even if store and service fail. Returns the remaining accounts. */
  async signOut(...userIds: string[]): Promise<AccountRegistrySnapshot> {
    // Written down first, in case the client quits before the credential store answers.
    this.signOuts.add(userIds);
    const tokens = new Set(userIds.flatMap((userId) => this.unconfirmedTokens.get(userId) ?? []));
    for (const userId of userIds) {
      this.unconfirmedTokens.delete(userId);
      if (this.activeForThisRun === userId) {
        this.activeForThisRun = null;
      }
    }
    if (!this.registry) {
      await this.readRegistry().catch(() => {});
    }
    await this.finishSignOuts(tokens);
    return this.knownRegistry;
  }

  /** Signs out every saved account, the one of this run and the legacy token. */
  async signOutEveryone(): Promise<void> {
    const ofThisRun = this.activeForThisRun === null ? [] : [this.activeForThisRun];
    await this.signOut(EVERY_USER_ID, LEGACY_USER_ID, ...ofThisRun, ...this.unconfirmedTokens.keys());
  }

  /** Deletes the accounts before it revokes their tokens: a service that doesn't answer keeps nobody signed in. */
  private async finishSignOuts(tokens = new Set<string>()): Promise<void> {
    if (this.registry && this.signOuts.userIds.length > 0) {
      await this.deleteSignedOut(this.registry.value, tokens).catch((failure) =>
        console.warn("[keyring] Could not delete an account. It stays signed out and is deleted later.", failure),
      );
    }
    for (const token of tokens) {
      this.revoke(token);
    }
  }

  /** Stops at the first step that the store doesn't confirm. Adds the tokens that it finds to `tokens`. */
  private async deleteSignedOut(registry: AccountRegistrySnapshot, tokens: Set<string>): Promise<void> {
    const hasSignedInSince = (userId: string) => userId === this.activeForThisRun || this.unconfirmedTokens.has(userId);
    if (this.signOuts.userIds.includes(EVERY_USER_ID)) {
      this.signOuts.add(registry.accounts.map(({ userId }) => userId).filter((userId) => !hasSignedInSince(userId)));
      this.signOuts.remove([EVERY_USER_ID]);
    }
    const userIds = this.signOuts.userIds.filter((userId) => !hasSignedInSince(userId));
    const rest = userIds.reduce(removeAccountFromRegistry, registry);
    this.registry = { value: rest, confirmed: false };
    for (const userId of userIds) {
      const token = await askStoredToken(userId);
      if (token === UNANSWERED) {
        return;
      }
      if (token !== null) {
        tokens.add(token);
        if (!(await deleteStoredToken(userId))) {
          return;
        }
      }
    }
    if (await this.writeRegistry(rest)) {
      this.signOuts.remove(userIds);
    }
  }
}

export const desktopAccountVault = new KeyringMultiAccountTokenStorage();

/** This version stores no password, but an earlier one may have left one. */
export async function clearRememberedPassword(): Promise<void> {
  await deleteCredential(getAuthServiceName(), AUTH_LOGIN_PASSWORD_ACCOUNT);
}
