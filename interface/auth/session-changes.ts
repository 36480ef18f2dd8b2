import type { AuthSessionChange, AuthSessionChangeReason } from "@shared/ipc/session";
import type { AccountSuspensionNotice, AuthStatus } from "./auth-context";

/** The reason for a sign-out, shown on the sign-in page. */
export type SignedOutNotice = "expired" | "deleted" | "unreachable" | AccountSuspensionNotice | null;

type SessionChangeAction = "ignore" | "expire-in-place" | "restore-in-place" | "switch-user" | "apply";

interface SessionChangeInput {
  reason: AuthSessionChangeReason;
  nextUserId: string | null;
  currentUserId: string | null;
  expiredUserId: string | null;
}

/**
 * Decides how the screen follows a change of the session. If it expires while the user works, the screen stays until
 * they sign in again or leave.
 */
export function resolveSessionChangeAction(input: SessionChangeInput): SessionChangeAction {
  const { reason, nextUserId, currentUserId, expiredUserId } = input;
  if (expiredUserId !== null && nextUserId !== null) {
    return nextUserId === expiredUserId ? "restore-in-place" : "switch-user";
  }
  if (reason !== "expired" || nextUserId !== null) {
    return "apply";
  }
  return expiredUserId !== null ? "ignore" : currentUserId !== null ? "expire-in-place" : "apply";
}

/** Whether another user has signed in. False for the first sign-in, which finds no other user's data. */
export const isIdentityChange = ({ user, reason }: AuthSessionChange, previousUserId: string | null): boolean =>
  user !== null && (reason === "account-switched" || (previousUserId !== null && previousUserId !== user.id));

/** Undefined means that the notice stays as it is. */
export function resolveNotice({ user, reason, suspensionDetails }: AuthSessionChange): SignedOutNotice | undefined {
  if (user) {
    return null;
  }
  if (reason === "suspended") {
    return { details: suspensionDetails ?? null };
  }
  return reason === "expired" || reason === "deleted" ? reason : undefined;
}

export function resolveAuthStatus(isLoading: boolean, hasUser: boolean, expiredUserId: string | null): AuthStatus {
  if (isLoading) {
    return "loading";
  }
  return !hasUser ? "signed-out" : expiredUserId !== null ? "expired" : "authenticated";
}
