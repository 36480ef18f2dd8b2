import type { ImpersonationState } from "../account/impersonation";
import type { StoredAccountSummary, UserProfile } from "../account/profile";
import type { AccountSuspension, MfaChallenge } from "../account/sign-in";

/** What the main process tells the interface about the session. */
export interface AuthSessionSnapshot {
  user: UserProfile | null;
  /** Whether there currently is an access token. */
  accessTokenReady: boolean;
  /** Most recently used first. */
  accounts: StoredAccountSummary[];
  activeUserId: string | null;
  /** Set while a staff member is shown as another user. */
  impersonation?: ImpersonationState | undefined;
}

export type AuthSessionChangeReason =
  | "sync"
  | "expired"
  | "suspended"
  | "deleted"
  | "account-switched"
  | "account-removed"
  | "impersonation"
  | "impersonation-ended";

export interface AuthSessionChange extends AuthSessionSnapshot {
  reason: AuthSessionChangeReason;
  suspensionDetails?: AccountSuspension | null;
}

export type AuthLoginResult =
  ({ status: "authenticated" } & AuthSessionSnapshot) | { status: "mfa_required"; challenge: MfaChallenge };
