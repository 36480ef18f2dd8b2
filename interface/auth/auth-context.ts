import type { ImpersonationState } from "@shared/account/impersonation";
import type { OAuthProvider } from "@shared/account/oauth-providers";
import type { StoredAccountSummary, UserProfile } from "@shared/account/profile";
import type { AccountSuspension } from "@shared/account/sign-in";
import type { AuthRequests } from "@shared/ipc/auth-requests";
import type { AuthLoginResult } from "@shared/ipc/session";
import { provided } from "../base/provided";

/** "expired": the user's screen stays, but they have to sign in again to continue. */
export type AuthStatus = "loading" | "authenticated" | "expired" | "signed-out";

/** The details are null if the service gave none. */
export interface AccountSuspensionNotice {
  details: AccountSuspension | null;
}

export interface Auth {
  user: UserProfile | null;
  /** The accounts saved on this device. */
  accounts: readonly StoredAccountSummary[];
  activeUserId: string | null;
  /** True during the start, never afterwards. */
  isLoading: boolean;
  /** Also true while the session is expired. */
  isAuthenticated: boolean;
  status: AuthStatus;

  // The reasons why the user has to sign in. At most one is set.
  /** There is a saved session, but the service can't be reached yet. */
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
   * All ways to sign in go through this, including the second factor. The new session only appears when the caller
   * applies it with `applyAuthenticatedSession` or `completeReauthentication`. That lets the caller open a page at the
   * same time.
   */
  signInWith: (request: () => Promise<AuthLoginResult>) => Promise<AuthLoginResult>;
  login: (email: string, password: string) => Promise<AuthLoginResult>;
  register: (email: string, password: string, username: string) => Promise<AuthLoginResult>;
  loginWithOAuth: (provider: OAuthProvider) => Promise<AuthLoginResult>;
  loginWithApple: () => Promise<AuthLoginResult>;
  loginWithPasskey: () => Promise<AuthLoginResult>;
  applyAuthenticatedSession: () => Promise<void>;

  /** Called after the user of an expired session has signed in again. */
  completeReauthentication: () => Promise<void>;
  /** Leaves the expired session without asking the main process. The account stays saved. */
  abandonExpiredSession: () => void;

  refreshSession: () => Promise<void>;
  reloadUserProfile: () => Promise<void>;
  updateProfile: (data: Parameters<AuthRequests["updateProfile"]>[0]) => Promise<void>;
  /** Resolves to the saved account that is signed in next, or null. */
  logout: () => Promise<UserProfile | null>;
  logoutAll: () => Promise<void>;
  switchAccount: (userId: string) => Promise<void>;
  removeSavedAccount: (userId: string) => Promise<void>;
  /** Resolves to the saved account that is signed in next, or null. */
  deleteAccount: (data: Parameters<AuthRequests["deleteAccount"]>[0]) => Promise<UserProfile | null>;

  /** Set while a staff member sees the client as another user. */
  impersonation: ImpersonationState | null;
  isImpersonating: boolean;
  isExitingImpersonation: boolean;
  exitImpersonation: () => Promise<void>;
}

export const [AuthContext, useAuth] = provided<Auth>("useAuth", "AuthProvider");
