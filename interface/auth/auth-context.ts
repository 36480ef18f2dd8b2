import type { StoredAccountSummary, UserProfile } from "@shared/account/profile";
import type { AuthLoginResult } from "@shared/ipc/session";
import { provided } from "../app/provided";

export type AuthStatus = "loading" | "authenticated" | "signed-out";

export interface Auth {
  user: UserProfile | null;
  /** The accounts saved on this device. */
  accounts: readonly StoredAccountSummary[];
  activeUserId: string | null;
  /** The boot is running. It never comes back. */
  isLoading: boolean;
  isAuthenticated: boolean;
  status: AuthStatus;
  sessionExpiredNotice: boolean;
  clearSessionExpiredNotice: () => void;
  accountSuspendedNotice: boolean;
  clearAccountSuspendedNotice: () => void;
  /** Signs in; `applyAuthenticatedSession` then takes the session over. */
  login: (email: string, password: string) => Promise<AuthLoginResult>;
  register: (email: string, password: string, username: string) => Promise<AuthLoginResult>;
  applyAuthenticatedSession: () => Promise<void>;
  /** Answers the saved account that took over, if any. */
  logout: () => Promise<UserProfile | null>;
}

export const [AuthContext, useAuth] = provided<Auth>("useAuth", "AuthProvider");
