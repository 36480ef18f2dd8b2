import { isJwtExpired, parseImpersonationClaimsFromJwt } from "@shared/account/access-token";
import {
  type ImpersonationState,
  isSameApiBaseUrl,
  STAFF_IMPERSONATION_API_MISMATCH_MESSAGE,
  STAFF_IMPERSONATION_INVALID_TOKEN_MESSAGE,
  STAFF_IMPERSONATION_LINK_EXPIRED_MESSAGE,
  STAFF_IMPERSONATION_SIGN_IN_FIRST_MESSAGE,
  type StaffImpersonationExchange,
} from "@shared/account/impersonation";
import { impersonationApi } from "@shared/api/impersonation";
import { withTimeout } from "@shared/common/with-timeout";
import type { AuthSessionSnapshot } from "@shared/ipc/session";
import { getApiConfig } from "../api/api-config";
import { getApiBaseUrl } from "../api/base-url";
import { createApiClient } from "../api/client";
import type { AuthSessionManager } from "./session";

/** Leaving an impersonation waits no longer than this for the service. */
const RELEASE_TIMEOUT_MS = 3_000;

let expiryTimer: NodeJS.Timeout | undefined;

/** Refuses anybody but this staff member. Others could be sent the link, and would work in a stranger's account. */
export function requireStaffMember(session: AuthSessionManager, staffUserId: string): void {
  const { user, impersonation } = session.getSession();
  if ((impersonation?.actorUserId ?? user?.id) !== staffUserId) {
    throw new Error(STAFF_IMPERSONATION_SIGN_IN_FIRST_MESSAGE);
  }
}

function checkImpersonation(
  session: AuthSessionManager,
  { apiBaseUrl, accessToken, targetUserId, actorUserId, sessionId }: StaffImpersonationExchange,
): void {
  if (!isSameApiBaseUrl(apiBaseUrl, getApiBaseUrl())) {
    throw new Error(STAFF_IMPERSONATION_API_MISMATCH_MESSAGE);
  }
  requireStaffMember(session, actorUserId);
  const claims = parseImpersonationClaimsFromJwt(accessToken);
  if (claims?.sub !== targetUserId || claims.sid !== sessionId) {
    throw new Error(STAFF_IMPERSONATION_INVALID_TOKEN_MESSAGE);
  }
  if (isJwtExpired(accessToken)) {
    throw new Error(STAFF_IMPERSONATION_LINK_EXPIRED_MESSAGE);
  }
}

/** Shows the client as another user sees it. The staff member's own session is kept for afterwards. */
export async function startImpersonation(
  session: AuthSessionManager,
  exchange: StaffImpersonationExchange,
): Promise<AuthSessionSnapshot> {
  checkImpersonation(session, exchange);
  const { accessToken, apiBaseUrl: _, ...identity } = exchange;
  const state: ImpersonationState = { active: true, ...identity };
  const { user, impersonation } = session.getSession();
  if (user && impersonation?.sessionId === state.sessionId) {
    session.impersonate(state, accessToken, user);
  } else {
    await endImpersonation(session);
    const target = await session.loadUser(accessToken);
    // The staff member has signed out meanwhile, or the start could not sign them in.
    requireStaffMember(session, state.actorUserId);
    if (!session.getAccessToken()) {
      throw new Error(STAFF_IMPERSONATION_SIGN_IN_FIRST_MESSAGE);
    }
    session.impersonate(state, accessToken, target);
  }
  clearTimeout(expiryTimer);
  const left = Date.parse(state.expiresAt) - Date.now();
  expiryTimer = setTimeout(() => void endImpersonation(session), left);
  return session.getSession();
}

/** Returns to the staff member's own session, even if the service can't be told. */
export async function endImpersonation(session: AuthSessionManager): Promise<AuthSessionSnapshot> {
  clearTimeout(expiryTimer);
  const accessToken = session.stopImpersonating();
  if (accessToken) {
    const config = { ...getApiConfig(), getAccessToken: () => accessToken };
    const released = createApiClient(impersonationApi, config).release();
    await withTimeout(released, RELEASE_TIMEOUT_MS, null).catch(() => {});
  }
  return session.getSession();
}

/** Refuses to change accounts during an impersonation, since it would be done in the other user's name. */
export async function withImpersonationGuard<Answer>(
  session: AuthSessionManager,
  run: () => Promise<Answer>,
): Promise<Answer> {
  if (session.getImpersonationState()) {
    throw new Error("Exit impersonation first. Then sign in or out, or change accounts.");
  }
  return run();
}
