import type { ImpersonationState } from "@shared/account/impersonation";
import { type AccountRegistrySnapshot, createEmptyAccountRegistry, type UserProfile } from "@shared/account/profile";
import type { AccountSuspension } from "@shared/account/sign-in";
import type { AuthSessionChangeReason, AuthSessionSnapshot } from "@shared/ipc/session";
import { ApiClientError } from "../api/api-client-error";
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
  /** While a staff member is shown another user, the member's own session waits here. */
  private impersonation: {
    state: ImpersonationState;
    own: { accessToken: string | null; user: UserProfile | null };
  } | null = null;

  constructor(private readonly onSessionChanged?: SessionChangeListener) {}

  readonly getAccessToken = (): string | null => this.accessToken;
  readonly getImpersonationState = (): ImpersonationState | null => this.impersonation?.state ?? null;

  getSession(): AuthSessionSnapshot {
    const { user, accessToken, registry, impersonation } = this;
    return {
      user,
      accessTokenReady: Boolean(accessToken),
      ...registry,
      ...(impersonation && { impersonation: impersonation.state }),
    };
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
    this.impersonation = null;
    this.emitSessionChange(reason, { restartSync: true });
  }

  /** Shows another user. Given the same impersonation again, it only goes on with the new token. */
  impersonate(state: ImpersonationState, accessToken: string, user: UserProfile): void {
    const { impersonation } = this;
    this.disownPending();
    this.impersonation = { state, own: impersonation?.own ?? { accessToken: this.accessToken, user: this.user } };
    this.accessToken = accessToken;
    this.user = user;
    this.emitSessionChange("impersonation", { restartSync: impersonation?.state.sessionId !== state.sessionId });
  }

  /** Brings the own session back. Answers the other one's token, which is left to be released. */
  stopImpersonating(): string | null {
    if (!this.impersonation) {
      return null;
    }
    const { accessToken, impersonation } = this;
    this.disownPending();
    this.impersonation = null;
    this.accessToken = impersonation.own.accessToken;
    this.user = impersonation.own.user;
    this.emitSessionChange("impersonation-ended", { restartSync: true });
    return accessToken;
  }

  /** What is heard of it comes with whatever follows. */
  forgetUser(): void {
    this.disownPending();
    this.impersonation = null;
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

  /** A refusal that comes late, or speaks of another account, says nothing about this session. */
  handleAccountSuspended(failure: unknown): void {
    if (failure instanceof ApiClientError && !failure.wasSentWith(this.accessToken)) {
      return;
    }
    this.forgetUser();
    this.emitSessionChange("suspended", { suspensionDetails: readSuspensionDetails(failure) });
  }
}
