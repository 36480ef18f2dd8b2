import type { MfaVerifyRequest } from "../account/mfa";
import type { StoredAccountSummary, UserProfile } from "../account/profile";
import type { LoginRequest, RegisterRequest } from "../account/sign-in";
import type { accountApi, secondFactorApi } from "../api/auth";
import type { Client } from "../api/operation";
import type { AuthLoginResult, AuthSessionSnapshot } from "./session";

type Account = Client<typeof accountApi>;
type SecondFactor = Client<typeof secondFactorApi>;

/** Requests about the session. The main process handles the access token and stores the results. */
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
  /** Trusted devices are remembered for this e-mail address. */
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

  /** Passwords are no longer stored. These requests remove the ones that earlier versions stored. */
  getRememberedPassword(): null;
  setRememberedPassword(password: string): void;
  clearRememberedPassword(): void;
}
