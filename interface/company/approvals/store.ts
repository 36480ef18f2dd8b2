import type { ApprovalRequest } from "@shared/company/approvals";
import { onApprovalsDataChanged } from "../../data/data-events";
import { NOTIFICATIONS_INVALIDATE_EVENT } from "../../data/notification-cache";
import { createResource } from "../../data/resource";
import { refuseInOtherAccount, watchAccount } from "../../data/write-queue";
import {
  type ApprovalsPage,
  type ApprovalView,
  appendApprovalsPage,
  approvalsViewQuery,
  upsertApproval,
} from "./model";

interface ApprovalListKey {
  rootTeamId: string;
  view: ApprovalView;
}

interface ApprovalList extends ApprovalsPage {
  pageCount: number;
}

/** An inbox event doesn't name the company, so it may concern any. */
const onCompanyApprovalsChanged: typeof onApprovalsDataChanged = (listener) => {
  const hearInbox = () => listener();
  const end = onApprovalsDataChanged(listener);
  window.addEventListener(NOTIFICATIONS_INVALIDATE_EVENT, hearInbox);
  return () => {
    end();
    window.removeEventListener(NOTIFICATIONS_INVALIDATE_EVENT, hearInbox);
  };
};

interface OfCompany {
  rootTeamId: string;
}

const OF_A_COMPANY = {
  teamOf: ({ rootTeamId }: OfCompany) => rootTeamId,
  changedBy: onCompanyApprovalsChanged,
  concerns: (change: { rootTeamId?: string | undefined }, { rootTeamId }: OfCompany) =>
    (change.rootTeamId ?? rootTeamId) === rootTeamId,
};

const NO_PAGES: ApprovalList = { items: [], nextCursor: null, pageCount: 0 };

const readPage = ({ rootTeamId, view }: ApprovalListKey, cursor: string | null) =>
  window.approvals.listRequests(rootTeamId, approvalsViewQuery(view, cursor));

const withPage = (list: ApprovalList, page: ApprovalsPage): ApprovalList => ({
  ...appendApprovalsPage(list, page),
  pageCount: list.pageCount + 1,
});

export const approvalLists = createResource({
  ...OF_A_COMPANY,
  keyOf: ({ rootTeamId, view }: ApprovalListKey) => `${rootTeamId}:${view}`,
  initial: NO_PAGES,
  /** Loads as many pages as before, so that the list doesn't get shorter. */
  async read(key: ApprovalListKey, held: ApprovalList | undefined) {
    let list = NO_PAGES;
    do {
      list = withPage(list, await readPage(key, list.nextCursor));
    } while (list.nextCursor && list.pageCount < (held?.pageCount ?? 1));
    return list;
  },
});

export async function loadMoreApprovals(key: ApprovalListKey): Promise<void> {
  const cursor = approvalLists.peek(key)?.nextCursor;
  if (!cursor) {
    return;
  }
  const isSameAccount = watchAccount();
  const page = await readPage(key, cursor);
  refuseInOtherAccount(isSameAccount);
  // If the list was reloaded and its end has moved, adding this page would leave a gap.
  approvalLists.commit((list) => (list.nextCursor === cursor ? withPage(list, page) : list), key);
}

interface RequestKey extends OfCompany {
  requestId: string;
}

export const approvalRequests = createResource({
  ...OF_A_COMPANY,
  keyOf: ({ rootTeamId, requestId }: RequestKey) => `${rootTeamId}:${requestId}`,
  initial: null,
  read: ({ rootTeamId, requestId }: RequestKey): Promise<ApprovalRequest | null> =>
    window.approvals.getRequest(rootTeamId, requestId),
});

/**
 * Sends a new request, a decision, an edit or a cancellation. The answer replaces the request everywhere. The lists are
 * read again, because only the service knows which of them it belongs to.
 */
export async function writeApproval(
  { rootTeamId, requestId }: OfCompany & Partial<RequestKey>,
  send: () => Promise<ApprovalRequest>,
): Promise<ApprovalRequest> {
  const isSameAccount = watchAccount();
  const isOfCompany = (key: OfCompany) => key.rootTeamId === rootTeamId;
  try {
    const request = await approvalRequests.write({
      turn: requestId,
      only: (key) => key.requestId === requestId,
      send,
      commit: (_, answer) => answer,
    });
    refuseInOtherAccount(isSameAccount);
    approvalLists.commit((list) => upsertApproval(list, request, false), isOfCompany);
    return request;
  } finally {
    approvalLists.outdate(isOfCompany);
  }
}
