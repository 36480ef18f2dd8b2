import {
  type AccountSuspension,
  isAccountSuspendedError,
  isStepUpRejectionError,
  parseAccountSuspensionDetails,
} from "@shared/account/sign-in";
import { SESSION_AUTH_CODES } from "@shared/errors/auth-error";
import { extractDetails } from "@shared/errors/read-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import type { AuthSessionChangeReason } from "@shared/ipc/session";
import { ApiClientError } from "../api/api-client-error";

/** Whether the service refused the token itself. Network failures, time-outs and unreadable answers don't count. */
const shouldClearStoredRefreshToken = (failure: unknown): boolean =>
  failure instanceof ApiClientError &&
  !isStepUpRejectionError(failure) &&
  (failure.statusCode === 401 || SESSION_AUTH_CODES.has(failure.code));

export const isRetryableAuthError = (failure: unknown): boolean =>
  !isAccountSuspendedError(failure) && shouldClearStoredRefreshToken(failure);

export const shouldClearSessionForAuthError = (failure: unknown): boolean =>
  isAccountSuspendedError(failure) || shouldClearStoredRefreshToken(failure);

export const sessionChangeReasonForAuthError = (failure: unknown): AuthSessionChangeReason =>
  isAccountSuspendedError(failure) ? "suspended" : "expired";

export const readSuspensionDetails = (failure: unknown): AccountSuspension | null =>
  parseAccountSuspensionDetails(extractDetails(failure));

export const suspensionDetailsForAuthError = (failure: unknown): AccountSuspension | null | undefined =>
  isAccountSuspendedError(failure) ? readSuspensionDetails(failure) : undefined;

export const createUnauthorizedError = (): ApiClientError =>
  new ApiClientError(getUserErrorMessage("UNAUTHORIZED"), "UNAUTHORIZED", 401);
