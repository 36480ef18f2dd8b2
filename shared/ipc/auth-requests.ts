import type { MfaVerifyRequest } from "../account/mfa";
import type { StoredAccountSummary, UserProfile } from "../account/profile";
import type { LoginRequest, RegisterRequest } from "../account/sign-in";
import type { accountApi, secondFactorApi } from "../api/auth";
import type { Client } from "../api/operation";
import type { AuthLoginResult, AuthSessionSnapshot } from "./session";

type Account = Client<typeof accountApi>;
type SecondFactor = Client<typeof secondFactorApi>;

/** Requests of the session, which sees to the token and keeps what it learns. */
export interface AuthRequests
  extends Pick<
      Account,
      | "getAuthMethods"
      | "forgotPassword"
      | "resetPassword"
      | "requestPasswordChange"
      | "resendVerificationEmail"
      | "verifyEmail"
      | "requestEmailChange"
      | "searchUsers"
    >,
    Pick<SecondFactor, "setupTotp" | "disableTotp" | "regenerateRecoveryCodes" | "revealRecoveryCodes"> {
  register(payload: RegisterRequest): AuthLoginResult;
  login(payload: LoginRequest): AuthLoginResult;
  /** The address names whom a trusted device is remembered for. */
  verifyMfa(payload: MfaVerifyRequest & { accountEmail?: string | undefined }): AuthLoginResult;
  verifyTotpEnrollment: SecondFactor["verifyTotp"];

  refresh(): AuthSessionSnapshot;
  me(): UserProfile;
  getSession(): AuthSessionSnapshot;
  hasRefreshToken(): boolean;

  logout(): AuthSessionSnapshot;
  logoutAll(): AuthSessionSnapshot;
  listAccounts(): StoredAccountSummary[];
  switchAccount(userId: string): AuthSessionSnapshot;
  removeSavedAccount(userId: string): AuthSessionSnapshot;
  deleteAccount(payload: Parameters<Account["deleteAccount"]>[0]): AuthSessionSnapshot;
  updateProfile(payload: Parameters<Account["updateProfile"]>[0]): AuthSessionSnapshot;

  /** No password is remembered. These only remove what earlier versions kept. */
  getRememberedPassword(): null;
  setRememberedPassword(password: string): void;
  clearRememberedPassword(): void;
}
