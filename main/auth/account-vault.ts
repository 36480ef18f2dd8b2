import { type AccountRegistrySnapshot, createEmptyAccountRegistry } from "@shared/account/profile";
import {
  normalizeAccountRegistry,
  parseAccountRegistry,
  removedAccountUserIdsAfterNormalize,
} from "./account-registry";
import { askCredential, deleteCredential, UNANSWERED, type Unanswered, writeCredential } from "./credential-store";

const ACCOUNT_REGISTRY_KEY = "account-registry";
const AUTH_REFRESH_TOKEN_ACCOUNT = "refresh-token";
const AUTH_LOGIN_PASSWORD_ACCOUNT = "login-password";

/** Stands for the one account of a device that signed in before accounts were saved. */
export const LEGACY_USER_ID = "__legacy__";

export const getAuthServiceName = (): string => process.env.TARNIVEX_E2E_KEYRING_SERVICE?.trim() || "tarnivex-desktop";

const refreshTokenAccountForUser = (userId: string): string =>
  userId === LEGACY_USER_ID ? AUTH_REFRESH_TOKEN_ACCOUNT : `${AUTH_REFRESH_TOKEN_ACCOUNT}:${userId}`;

/**
 * The saved accounts and their refresh tokens. A store that is missing, failing or slow erases nothing: what it has
 * not confirmed counts until the client quits.
 */
export class KeyringMultiAccountTokenStorage {
  private readonly unconfirmedTokens = new Map<string, string>();
  /** The registry that this run has last read or saved. */
  private registry: { value: AccountRegistrySnapshot; confirmed: boolean } | null = null;
  /** The registry could not be read, so none may be saved in its place. */
  private registryUnread = false;
  /** Signed in for this run only, beside the registry. */
  private activeForThisRun: string | null = null;

  async getRegistry(): Promise<AccountRegistrySnapshot> {
    if (this.registry?.confirmed === false) {
      return this.registry.value;
    }
    const text = await askCredential(getAuthServiceName(), ACCOUNT_REGISTRY_KEY);
    if (text === UNANSWERED) {
      this.registryUnread = this.registry === null;
      return this.registry?.value ?? createEmptyAccountRegistry();
    }
    const stored = text ? parseAccountRegistry(text) : createEmptyAccountRegistry();
    const value = normalizeAccountRegistry(stored);
    this.registryUnread = false;
    this.registry = { value, confirmed: true };
    if (value !== stored) {
      // What fails here is done at the next reading.
      await this.dropAccounts(removedAccountUserIdsAfterNormalize(stored, value), value).catch(() => {});
    }
    return value;
  }

  private async dropAccounts(userIds: string[], rest: AccountRegistrySnapshot): Promise<void> {
    await Promise.all(userIds.map((userId) => this.deleteRefreshToken(userId)));
    await this.writeRegistry(rest);
  }

  private async writeRegistry(value: AccountRegistrySnapshot): Promise<void> {
    const { activeUserId, accounts } = value;
    const text = JSON.stringify({ activeUserId, accounts });
    this.registry = { value, confirmed: await writeCredential(getAuthServiceName(), ACCOUNT_REGISTRY_KEY, text) };
  }

  async saveRegistry(registry: AccountRegistrySnapshot): Promise<void> {
    if (this.registryUnread) {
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
      this.unconfirmedTokens.get(userId) ?? askCredential(getAuthServiceName(), refreshTokenAccountForUser(userId))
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
    }
  }

  async deleteRefreshToken(userId: string): Promise<void> {
    this.unconfirmedTokens.delete(userId);
    await deleteCredential(getAuthServiceName(), refreshTokenAccountForUser(userId));
  }

  async deleteAllRefreshTokens(): Promise<void> {
    const { accounts } = await this.getRegistry();
    await Promise.all(accounts.map(({ userId }) => this.deleteRefreshToken(userId)));
  }
}

export const desktopAccountVault = new KeyringMultiAccountTokenStorage();

/** No password is ever stored, but versions before this one may have left one. */
export const clearRememberedPassword = (): Promise<void> =>
  deleteCredential(getAuthServiceName(), AUTH_LOGIN_PASSWORD_ACCOUNT);
