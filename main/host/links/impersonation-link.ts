import {
  isSameApiBaseUrl,
  parseStaffImpersonationDeepLink,
  STAFF_IMPERSONATION_API_MISMATCH_MESSAGE,
  STAFF_IMPERSONATION_EXCHANGE_FAILED_MESSAGE,
  STAFF_IMPERSONATION_LINK_EXPIRED_MESSAGE,
  STAFF_IMPERSONATION_LINK_INVALID_MESSAGE,
  type StaffImpersonationExchange,
  type StaffImpersonationLink,
} from "@shared/account/impersonation";
import { impersonationApi } from "@shared/api/impersonation";
import { extractCode } from "@shared/errors/read-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { getApiConfig } from "../../api/api-config";
import { getApiBaseUrl } from "../../api/base-url";
import { createApiClient } from "../../api/client";
import { requireStaffMember, startImpersonation } from "../../auth/impersonation";
import type { AuthSessionManager } from "../../auth/session";
import { focusMainWindow } from "../../base/main-window";
import { restoreStoredSession } from "../session-changes";
import { impersonationErrors } from "./deliveries";

let session: AuthSessionManager | null = null;
const linksBeforeStart: string[] = [];

/** Links may arrive before the session is ready. */
export function wireStaffImpersonationFlow(manager: AuthSessionManager): void {
  session = manager;
  for (const address of linksBeforeStart.splice(0)) {
    deliverStaffImpersonationUrl(address);
  }
}

async function exchangeStaffImpersonationSession({
  sessionId,
  exchangeCode,
}: StaffImpersonationLink): Promise<StaffImpersonationExchange> {
  try {
    const client = createApiClient(impersonationApi, getApiConfig());
    return await client.exchange({ sessionId, exchangeCode });
  } catch (failure) {
    const isSpent = extractCode(failure) === "TOKEN_INVALID";
    throw new Error(isSpent ? getUserErrorMessage("TOKEN_INVALID") : STAFF_IMPERSONATION_EXCHANGE_FAILED_MESSAGE);
  }
}

async function openLink(manager: AuthSessionManager, link: StaffImpersonationLink): Promise<void> {
  await restoreStoredSession(manager);
  // The code can only be exchanged once. In the wrong client it would be lost for the staff member.
  requireStaffMember(manager, link.actorUserId);
  await startImpersonation(manager, await exchangeStaffImpersonationSession(link));
}

export function deliverStaffImpersonationUrl(address: string): boolean {
  const parsed = parseStaffImpersonationDeepLink(address);
  if (!parsed.ok && (parsed.reason === "invalid_url" || parsed.reason === "wrong_path")) {
    return false;
  }
  const fail = (message: string) => impersonationErrors.deliver({ message });
  if (!parsed.ok) {
    fail(
      parsed.reason === "expired" ? STAFF_IMPERSONATION_LINK_EXPIRED_MESSAGE : STAFF_IMPERSONATION_LINK_INVALID_MESSAGE,
    );
  } else if (!session) {
    linksBeforeStart.push(address);
  } else if (!isSameApiBaseUrl(parsed.link.apiBaseUrl, getApiBaseUrl())) {
    fail(STAFF_IMPERSONATION_API_MISMATCH_MESSAGE);
  } else {
    openLink(session, parsed.link).then(focusMainWindow, (failure: Error) => fail(failure.message));
  }
  return true;
}
