import type { StoredAccountSummary, UserProfile } from "@shared/account/profile";
import { resolveServerUnreachableMessage } from "@shared/errors/connectivity";
import { extractCode, readConnectivityErrorMeta, readErrorMessage } from "@shared/errors/read-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { msg } from "@shared/i18n/msg";
import { resolveUserPrimaryLabel } from "@shared/teams/people";
import { isSessionAuthError } from "../../base/error-messages";

export const resolveAccountEmailHandle = (email: string): string => email.split("@")[0] ?? "";

export const resolveSavedAccountLabel = ({ displayName, email }: Pick<StoredAccountSummary, "displayName" | "email">) =>
  resolveUserPrimaryLabel(displayName, resolveAccountEmailHandle(email));

/** The name or, if another account on this device has the same one, the address. People often use one name for all. */
export function nameAccount(
  { id, email, displayName, username }: Pick<UserProfile, "id" | "email" | "displayName" | "username">,
  accounts: readonly StoredAccountSummary[],
): string {
  const name = resolveUserPrimaryLabel(displayName, username);
  return accounts.some((other) => other.userId !== id && resolveSavedAccountLabel(other) === name) ? email : name;
}

export const buildAccountSwitchToastMessage = (accountName: string): string => `Switched to ${accountName}`;

export const shouldNotifyAccountSwitch = (
  previousUserId: string | null | undefined,
  nextUser: Pick<UserProfile, "id"> | null,
): boolean => Boolean(previousUserId && nextUser && nextUser.id !== previousUserId);

const nameOf = (accountLabel?: string) => accountLabel?.trim() || "that account";

function wordFailure(error: unknown, fallback: string): string {
  const code = extractCode(error);
  const message = readErrorMessage(error) ?? undefined;
  return code === null
    ? (message ?? fallback)
    : (resolveServerUnreachableMessage(readConnectivityErrorMeta(error)) ??
        getUserErrorMessage(code, { apiMessage: message, fallback }));
}

export function resolveAccountSwitchErrorMessage(error: unknown, accountLabel?: string): string {
  const label = nameOf(accountLabel);
  if (extractCode(error) === "SAVED_ACCOUNT_NOT_FOUND") {
    return `${label} is no longer saved on this device. Remove it and sign in again.`;
  }
  if (isSessionAuthError(error)) {
    return `Could not sign in to ${label}. The saved session expired — remove this account and sign in again.`;
  }
  const isNamed = accountLabel || extractCode(error);
  return wordFailure(
    error,
    isNamed ? `Could not switch to ${label}. Try again.` : msg("Could not switch accounts. Try again."),
  );
}

export const resolveRemoveSavedAccountErrorMessage = (error: unknown, accountLabel?: string): string =>
  extractCode(error) === "SAVED_ACCOUNT_NOT_FOUND"
    ? `${nameOf(accountLabel)} is already removed from this device.`
    : wordFailure(error, `Could not remove ${nameOf(accountLabel)} from this device.`);
