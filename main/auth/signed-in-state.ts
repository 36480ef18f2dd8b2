import { type AccountRegistrySnapshot, createEmptyAccountRegistry, type UserProfile } from "@shared/account/profile";
import type { AccountSuspension } from "@shared/account/sign-in";
import type { AuthSessionChangeReason, AuthSessionSnapshot } from "@shared/ipc/session";
import { desktopAccountVault } from "./account-vault";
import { readSuspensionDetails } from "./auth-failure";
import { inTurn } from "./turns";

export interface SessionChangeOptions {
  /** Whether the event stream starts anew for a user who did not change. */
  restartSync?: boolean;
  suspensionDetails?: AccountSuspension | null;
}

export type SessionChangeListener = (
  snapshot: AuthSessionSnapshot,
  reason: AuthSessionChangeReason,
  options: SessionChangeOptions,
) => void;

/** Who is signed in, and everyone's news of it. */
export class SignedInState {
  protected accessToken: string | null = null;
  protected user: UserProfile | null = null;
  protected registry = createEmptyAccountRegistry();
  /** Grows whenever a session begins or ends, so that a late answer knows that it is late. */
  protected generation = 0;

  constructor(private readonly onSessionChanged?: SessionChangeListener) {}

  readonly getAccessToken = (): string | null => this.accessToken;

  getSession(): AuthSessionSnapshot {
    return { user: this.user, accessTokenReady: Boolean(this.accessToken), ...this.registry };
  }

  emitSessionChange(reason: AuthSessionChangeReason, options: SessionChangeOptions = {}): void {
    this.onSessionChanged?.(this.getSession(), reason, options);
  }

  /** What is still on its way for the session so far no longer changes it. */
  disownPending(): void {
    this.generation += 1;
  }

  /** Only ever called with an account that is saved already. */
  protected hold(
    accessToken: string,
    user: UserProfile,
    registry: AccountRegistrySnapshot,
    reason: AuthSessionChangeReason,
  ): void {
    this.accessToken = accessToken;
    this.user = user;
    this.registry = registry;
    this.emitSessionChange(reason, { restartSync: true });
  }

  private forgetUser(): void {
    this.disownPending();
    this.accessToken = null;
    this.user = null;
  }

  /** Takes effect at once. The answer comes when it has been reported, with the accounts that are still saved. */
  clearSession(reason: AuthSessionChangeReason, options?: SessionChangeOptions): Promise<void> {
    this.forgetUser();
    return inTurn(async () => {
      this.registry = await desktopAccountVault.getRegistry().catch(() => this.registry);
      // Whoever signed in meanwhile has been reported already.
      if (!this.user) {
        this.emitSessionChange(reason, options);
      }
    });
  }

  handleAccountSuspended(failure: unknown): void {
    this.forgetUser();
    this.emitSessionChange("suspended", { suspensionDetails: readSuspensionDetails(failure) });
  }
}
