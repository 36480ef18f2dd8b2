import { inviteHref } from "@shared/links/routes";

/** The code of an invitation that was opened before signing in. The client opens it again after the sign-in. */
const PENDING_INVITE_KEY = "pendingInviteCode";

export const readPendingInviteCode = (): string | null => sessionStorage.getItem(PENDING_INVITE_KEY);

export const storePendingInviteCode = (code: string): void => sessionStorage.setItem(PENDING_INVITE_KEY, code);

export const clearPendingInviteCode = (): void => sessionStorage.removeItem(PENDING_INVITE_KEY);

/** Both links lead back to the invitation. */
export function buildInviteAuthLinks(code: string): { loginHref: string; signupHref: string } {
  const redirect = `redirect=${encodeURIComponent(inviteHref(code))}`;
  return { loginHref: `/login?${redirect}`, signupHref: `/login?mode=signup&${redirect}` };
}
