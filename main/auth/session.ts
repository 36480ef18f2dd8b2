import type { StoredAccountSummary, UserProfile } from "@shared/account/profile";
import { type AuthTokens, isAccountSuspendedError } from "@shared/account/sign-in";
import { authApi } from "@shared/api/auth";
import type { Client } from "@shared/api/operation";
import { isRecent } from "@shared/common/is-recent";
import type { AuthSessionSnapshot } from "@shared/ipc/session";
import type { SavedFile } from "@shared/ipc/transfer-requests";
import { ApiClientError } from "../api/api-client-error";
import { createApiClient } from "../api/client";
import type { ApiConnection } from "../api/request";
import { writeExport } from "../services/exports/write-export";
import { holdQuitFor } from "../services/running-writes";
import { saveFile } from "../services/save-dialog";
import { fetchAttachmentBytes } from "../services/transfers/download";
import { desktopAccountVault } from "./account-vault";
import {
  createUnauthorizedError,
  isRetryableAuthError,
  sessionChangeReasonForAuthError,
  shouldClearSessionForAuthError,
  suspensionDetailsForAuthError,
} from "./auth-failure";
import { UNANSWERED, waitUntilUnlocked } from "./credential-store";
import {
  dropRefreshToken,
  getActiveRefreshToken,
  migrateLegacyRefreshTokenIfNeeded,
  renewTokens,
} from "./refresh-tokens";
import { type SessionChangeListener, SignedInState } from "./signed-in-state";
import { persistAccountSession, touchStoredAccount } from "./stored-accounts";
import { inTurn } from "./turns";

/** If the service refuses a token this soon after it was renewed, renewing again won't help: the session has ended. */
const RECOVERED_TOKEN_REJECT_WINDOW_MS = 30_000;

/** Renews the signed-in user's tokens. The refresh token stays in the credential store and is read for each use. */
export class AuthSessionManager extends SignedInState {
  readonly client: Client<typeof authApi>;
  private refreshInFlight: { generation: number; answer: Promise<AuthSessionSnapshot> } | null = null;
  /** The error of the last renewal, if it neither renewed nor ended the session. */
  private renewalFailure: unknown = null;
  private recoveredToken: { token: string; at: number } | null = null;

  constructor(private readonly options: ApiConnection & { onSessionChanged?: SessionChangeListener }) {
    super(options.onSessionChanged);
    this.client = createApiClient(authApi, {
      ...options,
      getAccessToken: this.getAccessToken,
      onUnauthorized: this.handleUnauthorized,
    });
    // Signing out works without the service too: the token is forgotten here whatever it answers.
    desktopAccountVault.revokeWith((refreshToken) => holdQuitFor(this.client.logout({ refreshToken })).catch(() => {}));
  }

  async hasStoredRefreshToken(): Promise<boolean> {
    const token = await inTurn(() => getActiveRefreshToken(desktopAccountVault));
    return token !== null && token !== UNANSWERED;
  }

  async listAccounts(): Promise<StoredAccountSummary[]> {
    this.registry = await inTurn(() => desktopAccountVault.getRegistry());
    return this.registry.accounts;
  }

  loadUser(accessToken: string): Promise<UserProfile> {
    return createApiClient(authApi, { ...this.options, getAccessToken: () => accessToken }).me();
  }

  /** The last step of every way to sign in. The account is saved before the window shows the new session. */
  async completeAuthenticatedLogin({ accessToken, refreshToken }: Omit<AuthTokens, "expiresIn">): Promise<UserProfile> {
    const user = await this.loadUser(accessToken);
    await inTurn(async () => {
      const registry = await persistAccountSession(desktopAccountVault, user, refreshToken);
      this.disownPending();
      this.hold(accessToken, user, registry, "sync");
      void this.saveOnceUnlocked();
    });
    return user;
  }

  /** While the credential store is locked, a sign-in doesn't wait for it. A refresh afterwards saves the account. */
  private async saveOnceUnlocked(): Promise<void> {
    if ((await waitUntilUnlocked()) && this.user) {
      await this.refresh().catch(() => {});
    }
  }

  /** Signs in a saved account with the token kept for it. */
  async resumeAccount(userId: string): Promise<void> {
    const { generation } = this;
    const refreshToken = await inTurn(() => desktopAccountVault.getRefreshToken(userId));
    if (!refreshToken) {
      throw createUnauthorizedError();
    }
    const { accessToken } = await renewTokens(desktopAccountVault, this.client, { userId, refreshToken });
    const user = await this.loadUser(accessToken);
    if (user.id !== userId) {
      throw createUnauthorizedError();
    }
    await inTurn(async () => {
      if (generation === this.generation) {
        const registry = await touchStoredAccount(desktopAccountVault, user);
        this.disownPending();
        this.hold(accessToken, user, registry, "account-switched");
      }
    });
  }

  /** Calls during a refresh share its answer. It rejects only when the credential store fails. */
  refresh(): Promise<AuthSessionSnapshot> {
    if (this.getImpersonationState()) {
      return Promise.resolve(this.getSession());
    }
    if (this.refreshInFlight?.generation === this.generation) {
      return this.refreshInFlight.answer;
    }
    const answer = (async () => {
      await this.renewSession();
      this.registry = await inTurn(() => desktopAccountVault.getRegistry());
      return this.getSession();
    })().finally(() => {
      if (this.refreshInFlight?.answer === answer) {
        this.refreshInFlight = null;
      }
    });
    this.refreshInFlight = { generation: this.generation, answer };
    return answer;
  }

  private async renewSession(): Promise<void> {
    const vault = desktopAccountVault;
    this.renewalFailure = null;
    if (!this.user) {
      await migrateLegacyRefreshTokenIfNeeded(vault, async (legacy) => {
        const { accessToken, refreshToken } = await renewTokens(vault, this.client, legacy);
        return { user: await this.loadUser(accessToken), refreshToken };
      });
    }
    let { generation } = this;
    const token = await inTurn(async () => {
      generation = this.generation;
      return this.getImpersonationState() ? null : getActiveRefreshToken(vault, this.user?.id);
    });
    if (token === null || token === UNANSWERED) {
      return;
    }
    const isLate = () => generation !== this.generation;
    let { refreshToken } = token;
    try {
      const renewed = await renewTokens(vault, this.client, token);
      refreshToken = renewed.refreshToken;
      if (isLate()) {
        return;
      }
      this.accessToken = renewed.accessToken;
      const user = await this.loadUser(renewed.accessToken);
      await inTurn(async () => {
        if (isLate()) {
          return;
        }
        const registry = await touchStoredAccount(vault, user);
        if (user.id !== token.userId) {
          await vault.setRefreshToken(user.id, refreshToken);
          await vault.deleteRefreshToken(token.userId);
        }
        if (!isLate()) {
          this.hold(renewed.accessToken, user, registry, "sync");
        }
      });
    } catch (failure) {
      if (!shouldClearSessionForAuthError(failure)) {
        this.renewalFailure = failure;
        return;
      }
      await inTurn(() => dropRefreshToken(vault, { userId: token.userId, refreshToken }));
      if (!isLate()) {
        const suspensionDetails = suspensionDetailsForAuthError(failure);
        await this.clearSession(sessionChangeReasonForAuthError(failure), { suspensionDetails });
      }
    }
  }

  /** Sends a request of the session itself. It renews the token if there is none, or if the service refuses it. */
  async withAuthenticatedRequest<Answer>(send: () => Promise<Answer>): Promise<Answer> {
    if (!this.accessToken) {
      await this.refresh();
    }
    const { accessToken, generation } = this;
    if (!accessToken) {
      throw createUnauthorizedError();
    }
    try {
      return await send();
    } catch (failure) {
      // Another account may be signed in by now: this request must not be sent again with its token.
      if (generation !== this.generation) {
        throw failure;
      }
      if (isAccountSuspendedError(failure)) {
        this.handleAccountSuspended(failure);
      }
      if (!isRetryableAuthError(failure)) {
        throw failure;
      }
      if (accessToken === this.accessToken) {
        await this.refresh();
      }
      if (!this.accessToken || generation !== this.generation) {
        throw failure;
      }
      return send();
    }
  }

  readonly me = (): Promise<UserProfile> => this.keepUser(this.client.me);

  /** For requests that return the signed-in user's profile, which is kept. */
  async keepUser(load: () => Promise<UserProfile>): Promise<UserProfile> {
    const { generation } = this;
    const user = await this.withAuthenticatedRequest(load);
    if (generation === this.generation) {
      this.user = user;
    }
    return user;
  }

  /** The service's own archive of all it holds about the user. */
  exportPersonalDataBuffer(): Promise<Uint8Array> {
    const url = `${this.options.baseUrl}/users/me/export`;
    return this.withAuthenticatedRequest(() => fetchAttachmentBytes(url, this.accessToken)).catch((failure) => {
      throw failure instanceof ApiClientError && failure.code !== "NETWORK_ERROR"
        ? new ApiClientError("Export failed", "REQUEST_FAILED", failure.statusCode)
        : failure;
    });
  }

  /** Fetches the archive, and only then asks where to save it. */
  async exportPersonalData(defaultFileName = "tarnivex-export.zip"): Promise<SavedFile> {
    const archive = await this.exportPersonalDataBuffer();
    return saveFile(defaultFileName, (filePath) => writeExport(filePath, archive));
  }

  /** Called for every 401. A refusal of an older token is ignored: the session has a newer one. */
  readonly handleUnauthorized = (sentToken: string | null = this.accessToken): void => {
    if (!this.user || sentToken !== this.accessToken) {
      return;
    }
    if (this.getImpersonationState()) {
      // An impersonation has no refresh token, so a refused token ends it.
      this.stopImpersonating();
    } else {
      void this.recover();
    }
  };

  /** Returns a function that waits for a running refresh and tells whether this session got a new token from it. */
  readonly watchRenewal = (): (() => Promise<boolean>) => {
    const { accessToken, generation } = this;
    const userId = this.user?.id;
    return async () => {
      await this.refreshInFlight?.answer.catch(() => {});
      const isSameSession = generation === this.generation && userId === this.user?.id;
      if (isSameSession && this.accessToken === accessToken && this.renewalFailure instanceof ApiClientError) {
        // The renewal failed, but the session has not expired: the caller must show the real error.
        throw this.renewalFailure;
      }
      return isSameSession && this.accessToken !== null && this.accessToken !== accessToken;
    };
  };

  private async recover(): Promise<void> {
    const { accessToken: refused, generation, recoveredToken } = this;
    const justRecovered =
      refused !== null &&
      recoveredToken?.token === refused &&
      isRecent(recoveredToken.at, RECOVERED_TOKEN_REJECT_WINDOW_MS);
    if (!justRecovered && (await this.canGoOn(refused))) {
      return;
    }
    if (generation === this.generation) {
      this.recoveredToken = null;
      await this.clearSession("expired");
    }
  }

  /** False when no refresh token is left. An unreachable service or credential store doesn't end the session. */
  private async canGoOn(refused: string | null): Promise<boolean> {
    const { generation } = this;
    try {
      await this.refresh();
      if (generation !== this.generation) {
        return true;
      }
      if (this.accessToken !== refused) {
        this.recoveredToken = this.accessToken ? { token: this.accessToken, at: Date.now() } : null;
        return true;
      }
      return (await inTurn(() => getActiveRefreshToken(desktopAccountVault, this.user?.id))) !== null;
    } catch {
      return true;
    }
  }
}
