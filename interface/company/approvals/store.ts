import type { ApprovalDecisionRequest, ApprovalRequest, NewApprovalRequest } from "@shared/company/approvals";
import { onApprovalsDataChanged, onNotificationsInvalidate } from "../../data/data-events";
import { makeOnce } from "../../data/lost-answers";
import { createResource } from "../../data/resource";
import { refuseInOtherAccount, watchAccount } from "../../data/write-queue";
import {
  type ApprovalsPage,
  type ApprovalView,
  appendApprovalsPage,
  approvalsViewQuery,
  findOwnDecision,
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
  const endApprovals = onApprovalsDataChanged(listener);
  const endInbox = onNotificationsInvalidate(() => listener());
  return () => {
    endApprovals();
    endInbox();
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
  // A request that is opened again isn't shown from the cache, because "Approve" is about what it says now.
  ages: { staleMs: 0, maxAgeMs: 0 },
  initial: null,
  read: ({ rootTeamId, requestId }: RequestKey): Promise<ApprovalRequest | null> =>
    window.approvals.getRequest(rootTeamId, requestId),
});

const isSameChain = (one: readonly string[], other: readonly string[]) => one.join() === other.join();

export const createApproval = (rootTeamId: string, draft: NewApprovalRequest): Promise<ApprovalRequest> =>
  writeApproval({ rootTeamId }, () =>
    makeOnce({
      key: JSON.stringify(["approval", rootTeamId, draft]),
      known: [],
      send: () => window.approvals.createRequest(rootTeamId, draft),
      async findMade(isNew) {
        const { items } = await window.approvals.listRequests(rootTeamId, approvalsViewQuery("mine"));
        return items.find(
          (made) =>
            made.subjectId === draft.subjectId &&
            made.title === draft.title &&
            isSameChain(made.approverUserIds, draft.approverUserIds) &&
            isNew(made),
        );
      },
    }),
  );

export const decideApproval = (
  { rootTeamId, requestId }: RequestKey,
  body: ApprovalDecisionRequest,
  ownId: string | undefined,
): Promise<ApprovalRequest> =>
  makeOnce({
    key: JSON.stringify(["decision", requestId, body]),
    known: [],
    send: () => window.approvals.decideRequest(rootTeamId, requestId, body),
    async findMade() {
      const request = await window.approvals.getRequest(rootTeamId, requestId);
      return findOwnDecision(request, ownId)?.decision === body.decision ? request : undefined;
    },
  });

export const cancelApproval = ({ rootTeamId, requestId }: RequestKey): Promise<ApprovalRequest> =>
  makeOnce({
    key: JSON.stringify(["cancellation", requestId]),
    known: [],
    send: () => window.approvals.cancelRequest(rootTeamId, requestId),
    async findMade() {
      const request = await window.approvals.getRequest(rootTeamId, requestId);
      return request.status === "cancelled" ? request : undefined;
    },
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
