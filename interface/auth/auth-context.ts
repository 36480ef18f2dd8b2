import type { ImpersonationState } from "@shared/account/impersonation";
import type { OAuthProvider } from "@shared/account/oauth-providers";
import type { StoredAccountSummary, UserProfile } from "@shared/account/profile";
import type { AccountSuspension } from "@shared/account/sign-in";
import type { AuthRequests } from "@shared/ipc/auth-requests";
import type { AuthLoginResult } from "@shared/ipc/session";
import { provided } from "../base/provided";

/** "expired": the user is still shown, and has to sign in again to go on. */
export type AuthStatus = "loading" | "authenticated" | "expired" | "signed-out";

/** Null details: the service gave none. */
export interface AccountSuspensionNotice {
  details: AccountSuspension | null;
}

export interface Auth {
  user: UserProfile | null;
  /** The accounts saved on this device. */
  accounts: readonly StoredAccountSummary[];
  activeUserId: string | null;
  /** The boot is running. It never comes back. */
  isLoading: boolean;
  /** Also while expired. */
  isAuthenticated: boolean;
  status: AuthStatus;

  // Why the user has to sign in. At most one of these holds.
  /** A saved session is taken up as soon as the service can be reached. */
  isAwaitingService: boolean;
  sessionExpiredNotice: boolean;
  clearSessionExpiredNotice: () => void;
  accountSuspension: AccountSuspensionNotice | null;
  accountSuspendedNotice: boolean;
  reportAccountSuspended: (details: AccountSuspension | null) => void;
  clearAccountSuspendedNotice: () => void;
  accountDeletedNotice: boolean;
  clearAccountDeletedNotice: () => void;

  /**
   * Every way to sign in, the second factor included, goes through this: the new session shows only when
   * `applyAuthenticatedSession` or `completeReauthentication` takes it over, so that the caller can open its route in
   * the same turn.
   */
  signInWith: (request: () => Promise<AuthLoginResult>) => Promise<AuthLoginResult>;
  login: (email: string, password: string) => Promise<AuthLoginResult>;
  register: (email: string, password: string, username: string) => Promise<AuthLoginResult>;
  loginWithOAuth: (provider: OAuthProvider) => Promise<AuthLoginResult>;
  loginWithApple: () => Promise<AuthLoginResult>;
  loginWithPasskey: () => Promise<AuthLoginResult>;
  applyAuthenticatedSession: () => Promise<void>;

  /** After the user of an expired session signed in again. */
  completeReauthentication: () => Promise<void>;
  /** Leaves the expired session without a word to the main process. The saved accounts stay. */
  abandonExpiredSession: () => void;

  refreshSession: () => Promise<void>;
  reloadUserProfile: () => Promise<void>;
  updateProfile: (data: Parameters<AuthRequests["updateProfile"]>[0]) => Promise<void>;
  /** Answers the saved account that took over, if any. */
  logout: () => Promise<UserProfile | null>;
  logoutAll: () => Promise<void>;
  switchAccount: (userId: string) => Promise<void>;
  removeSavedAccount: (userId: string) => Promise<void>;
  /** Answers the saved account that took over, if any. */
  deleteAccount: (data: Parameters<AuthRequests["deleteAccount"]>[0]) => Promise<UserProfile | null>;

  /** While a staff member is shown another user. */
  impersonation: ImpersonationState | null;
  isImpersonating: boolean;
  isExitingImpersonation: boolean;
  exitImpersonation: () => Promise<void>;
}

export const [AuthContext, useAuth] = provided<Auth>("useAuth", "AuthProvider");
