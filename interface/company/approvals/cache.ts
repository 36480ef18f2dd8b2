import { createAccountCache, registerTeamCache } from "../../data/client-caches";
import { onApprovalsDataChanged } from "../../data/data-events";
import { NOTIFICATIONS_INVALIDATE_EVENT } from "../../data/notification-cache";
import type { ApprovalsPage, ApprovalView } from "./model";

export const approvalsCache = createAccountCache<ApprovalsPage>();
registerTeamCache(invalidateCompanyApprovals);

export const approvalsCacheKey = (rootTeamId: string, view: ApprovalView): string => `${rootTeamId}:${view}`;

export function invalidateCompanyApprovals(rootTeamId: string): void {
  for (const key of approvalsCache.keys()) {
    if (key.startsWith(`${rootTeamId}:`)) {
      approvalsCache.invalidate(key);
    }
  }
}

/** A change of the inbox may be about an approval of any company. */
export const onCompanyApprovalsChanged: typeof onApprovalsDataChanged = (listener) => {
  const hearInbox = () => listener();
  const end = onApprovalsDataChanged(listener);
  window.addEventListener(NOTIFICATIONS_INVALIDATE_EVENT, hearInbox);
  return () => {
    end();
    window.removeEventListener(NOTIFICATIONS_INVALIDATE_EVENT, hearInbox);
  };
};
