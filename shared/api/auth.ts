import { z } from "zod";
import {
  changePasswordRequestSchema,
  completeEmailChangeRequestSchema,
  deleteAccountRequestSchema,
  forgotPasswordRequestSchema,
  requestPasswordChangeRequestSchema,
  resetPasswordRequestSchema,
  verifyEmailRequestSchema,
} from "../account/account-changes";
import {
  mfaRecoveryRegenerateRequestSchema,
  mfaRecoveryRegenerateResponseSchema,
  mfaRecoveryRevealRequestSchema,
  mfaRecoveryRevealResponseSchema,
  mfaTotpDisableRequestSchema,
  mfaTotpSetupResponseSchema,
  mfaTotpVerifyRequestSchema,
  mfaTotpVerifyResponseSchema,
  mfaVerifyRequestSchema,
  mfaVerifyResponseSchema,
  mfaWebauthnCeremonyTokenRequestSchema,
  mfaWebauthnCeremonyTokenResponseSchema,
  mfaWebauthnRegisterOptionsRequestSchema,
  mfaWebauthnRegisterRequestSchema,
  mfaWebauthnRegisterResponseSchema,
  mfaWebauthnRemoveRequestSchema,
  trustedDevicesResponseSchema,
  webauthnPasswordlessLoginOptionsRequestSchema,
  webauthnPasswordlessLoginOptionsResponseSchema,
  webauthnPasswordlessLoginRequestSchema,
} from "../account/mfa";
import {
  authMethodsResponseSchema,
  oauthAppleRequestSchema,
  oauthCompleteRequestSchema,
  oauthStartRequestSchema,
  oauthStartResponseSchema,
} from "../account/oauth";
import {
  updateUserProfileRequestSchema,
  userProfileSchema,
  userSearchQuerySchema,
  userSearchResponseSchema,
} from "../account/profile";
import {
  authLoginResponseSchema,
  authTokensSchema,
  loginRequestSchema,
  refreshTokenRequestSchema,
  registerRequestSchema,
} from "../account/sign-in";
import { messageResponseSchema } from "../common/message";
import { domain, op } from "./operation";

// Only the main process sends these requests. The interface uses `AuthRequests` instead.

const message = { answer: messageResponseSchema } as const;
const anonymous = { anonymous: true } as const;
/** An error here is about the entered data and doesn't mean that the current session has expired. */
const signIn = { anonymous: true, suppressUnauthorized: true } as const;
/** The service requires a JSON object as the body, even if it is empty. */
const nothing = { body: z.object({}).default({}), checked: true } as const;

export const accountApi = domain("auth", {
  register: op("POST /auth/register", { body: registerRequestSchema, answer: authTokensSchema, ...signIn }),
  login: op("POST /auth/login", { body: loginRequestSchema, answer: authLoginResponseSchema, ...signIn }),
  refresh: op("POST /auth/refresh", { body: refreshTokenRequestSchema, answer: authTokensSchema, ...anonymous }),
  logout: op("POST /auth/logout", { body: refreshTokenRequestSchema, ...message, ...anonymous }),
  me: op("GET /auth/me", { answer: userProfileSchema }),
  getAuthMethods: op("GET /auth/me/methods", { answer: authMethodsResponseSchema }),

  forgotPassword: op("POST /auth/forgot-password", { body: forgotPasswordRequestSchema, ...message, ...anonymous }),
  resetPassword: op("POST /auth/reset-password", { body: resetPasswordRequestSchema, ...message, ...anonymous }),
  requestPasswordChange: op("POST /auth/password-change/request", {
    body: requestPasswordChangeRequestSchema,
    ...message,
  }),
  resendVerificationEmail: op("POST /auth/resend-verification-email", { ...nothing, ...message }),
  verifyEmail: op("POST /auth/verify-email", { body: verifyEmailRequestSchema, ...message, ...anonymous }),
  requestEmailChange: op("POST /auth/email-change/request", { ...nothing, ...message }),

  updateProfile: op("PATCH /users/me", { body: updateUserProfileRequestSchema, answer: userProfileSchema }),
  deleteAccount: op("DELETE /users/me", { body: deleteAccountRequestSchema, ...message, suppressUnauthorized: true }),
  searchUsers: op("GET /users/search", { query: userSearchQuerySchema, answer: userSearchResponseSchema }),
});

export const secondFactorApi = domain("auth", {
  verifyMfa: op("POST /auth/mfa/verify", {
    body: mfaVerifyRequestSchema,
    answer: mfaVerifyResponseSchema,
    ...anonymous,
  }),
  setupTotp: op("POST /auth/mfa/totp/setup", { answer: mfaTotpSetupResponseSchema }),
  verifyTotp: op("POST /auth/mfa/totp/verify", {
    body: mfaTotpVerifyRequestSchema,
    answer: mfaTotpVerifyResponseSchema,
  }),
  disableTotp: op("DELETE /auth/mfa/totp", { body: mfaTotpDisableRequestSchema }),
  regenerateRecoveryCodes: op("POST /auth/mfa/recovery/regenerate", {
    body: mfaRecoveryRegenerateRequestSchema,
    answer: mfaRecoveryRegenerateResponseSchema,
  }),
  revealRecoveryCodes: op("POST /auth/mfa/recovery/reveal", {
    body: mfaRecoveryRevealRequestSchema,
    answer: mfaRecoveryRevealResponseSchema,
  }),
});

const ceremonyToken = {
  body: mfaWebauthnCeremonyTokenRequestSchema,
  answer: mfaWebauthnCeremonyTokenResponseSchema,
} as const;

export const passkeyApi = domain("auth", {
  /** For adding a passkey to the signed-in user's account. */
  getWebAuthnCeremonyToken: op("POST /auth/mfa/webauthn/ceremony-token", ceremonyToken),
  /** For signing in with a passkey, as the second factor or without a password. */
  getWebAuthnLoginCeremonyToken: op("POST /auth/mfa/webauthn/ceremony-token", { ...ceremonyToken, ...signIn }),
  registerWebAuthnPasskey: op("POST /auth/mfa/webauthn/register", {
    body: mfaWebauthnRegisterRequestSchema,
    answer: mfaWebauthnRegisterResponseSchema,
  }),
  deletePasskey: op("DELETE /auth/mfa/webauthn/:credentialId", { body: mfaWebauthnRemoveRequestSchema }),
  getWebAuthnPasswordlessLoginOptions: op("POST /auth/webauthn/login/options", {
    body: webauthnPasswordlessLoginOptionsRequestSchema,
    answer: webauthnPasswordlessLoginOptionsResponseSchema,
    checked: true,
    ...signIn,
  }),
  completeWebAuthnPasswordlessLogin: op("POST /auth/webauthn/login", {
    body: webauthnPasswordlessLoginRequestSchema,
    answer: authLoginResponseSchema,
    ...signIn,
  }),
});

export const oauthApi = domain("auth", {
  startOAuth: op("POST /auth/oauth/start", {
    body: oauthStartRequestSchema,
    answer: oauthStartResponseSchema,
    ...anonymous,
  }),
  completeOAuth: op("POST /auth/oauth/complete", {
    body: oauthCompleteRequestSchema,
    answer: authLoginResponseSchema,
    ...anonymous,
  }),
  completeAppleOAuth: op("POST /auth/oauth/apple", {
    body: oauthAppleRequestSchema,
    answer: authLoginResponseSchema,
    ...anonymous,
  }),
});

/** Operations that only other clients of the service use. */
const otherClientsAuthApi = domain("auth", {
  changePassword: op("POST /auth/change-password", { body: changePasswordRequestSchema, ...message }),
  completeEmailChange: op("POST /auth/email-change/complete", {
    body: completeEmailChangeRequestSchema,
    ...message,
    ...anonymous,
  }),
  listTrustedDevices: op("GET /auth/mfa/trusted-devices", { answer: trustedDevicesResponseSchema }),
  revokeTrustedDevice: op("DELETE /auth/mfa/trusted-devices/:deviceId", message),
  revokeAllTrustedDevices: op("DELETE /auth/mfa/trusted-devices", message),
  getWebAuthnRegisterOptions: op("POST /auth/mfa/webauthn/register/options", {
    body: mfaWebauthnRegisterOptionsRequestSchema,
  }),
  endStaffImpersonation: op("POST /staff/impersonation/end", { ...nothing, ...message }),
});

export const authApi = domain("auth", {
  ...accountApi.operations,
  ...secondFactorApi.operations,
  ...passkeyApi.operations,
  ...oauthApi.operations,
  ...otherClientsAuthApi.operations,
});
