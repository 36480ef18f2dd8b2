import type {
  ApprovalDecision,
  ApprovalInvolvement,
  ApprovalRequest,
  ApprovalRequestListQuery,
} from "@shared/company/approvals";

export type ApprovalView = "waiting" | "mine" | "all";

export interface ApprovalsPage {
  items: readonly ApprovalRequest[];
  nextCursor: string | null;
}

const VIEW_INVOLVEMENT: Readonly<Partial<Record<ApprovalView, ApprovalInvolvement>>> = {
  waiting: "waiting_on_me",
  mine: "requested_by_me",
};

export function approvalsViewQuery(view: ApprovalView, cursor?: string | null): ApprovalRequestListQuery {
  const involvement = VIEW_INVOLVEMENT[view];
  return { ...(involvement && { involvement }), ...(cursor && { cursor }) };
}

export function appendApprovalsPage(previous: ApprovalsPage, page: ApprovalsPage): ApprovalsPage {
  const known = new Set(previous.items.map(({ id }) => id));
  return { items: [...previous.items, ...page.items.filter(({ id }) => !known.has(id))], nextCursor: page.nextCursor };
}

export function upsertApproval<Page extends ApprovalsPage>(
  page: Page,
  request: ApprovalRequest,
  insert: boolean,
): Page {
  const index = page.items.findIndex(({ id }) => id === request.id);
  if (index >= 0) {
    return { ...page, items: page.items.with(index, request) };
  }
  return insert ? { ...page, items: [request, ...page.items] } : page;
}

type Chain = Pick<ApprovalRequest, "status" | "approverUserIds" | "currentApproverIndex">;
type UserId = string | null | undefined;

export const getCurrentApproverUserId = (request: Chain): string | undefined =>
  request.approverUserIds[request.currentApproverIndex];

/** These are also the requests that the user may decide. */
export const isWaitingOnUser = (request: Chain, userId: UserId): boolean =>
  Boolean(userId) && request.status === "pending" && getCurrentApproverUserId(request) === userId;

export const filterApprovals = (items: readonly ApprovalRequest[], view: ApprovalView, userId: UserId) =>
  items.filter(
    (request) =>
      view === "all" || (view === "mine" ? request.requesterUserId === userId : isWaitingOnUser(request, userId)),
  );

export const countWaitingOnUser = (items: readonly ApprovalRequest[], userId: UserId): number =>
  filterApprovals(items, "waiting", userId).length;

function undecidedStepState(request: Chain, index: number): "waiting" | "next" | "skipped" {
  if (request.status !== "pending") {
    return "skipped";
  }
  return index === request.currentApproverIndex ? "waiting" : "next";
}

export interface ApprovalChainStep {
  userId: string;
  state: ApprovalDecision["decision"] | ReturnType<typeof undecidedStepState>;
  decision: ApprovalDecision | null;
}

/** A decision only counts for its own step, and only if it was made by that step's approver. */
export const buildApprovalChain = (request: Chain & Pick<ApprovalRequest, "decisions">): ApprovalChainStep[] =>
  request.approverUserIds.map((userId, index) => {
    const decision = request.decisions[index];
    return decision?.userId === userId
      ? { userId, state: decision.decision, decision }
      : { userId, state: undecidedStepState(request, index), decision: null };
  });

/** What the user has decided in their latest turn. The same person may stand in the chain twice. */
export const findOwnDecision = (request: Parameters<typeof buildApprovalChain>[0], userId = "") =>
  buildApprovalChain(request)[request.approverUserIds.lastIndexOf(userId, request.decisions.length)]?.decision;

export function approvalStepCaption({ status, approverUserIds, currentApproverIndex }: Chain): string | null {
  const steps = approverUserIds.length;
  return status === "pending" && steps > 0 ? `Step ${Math.min(currentApproverIndex + 1, steps)} of ${steps}` : null;
}
