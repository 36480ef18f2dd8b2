import { useStaleResource } from "../../data/use-stale-resource";
import { approvalsCache, approvalsCacheKey, onCompanyApprovalsChanged } from "./cache";
import { type ApprovalsPage, type ApprovalView, approvalsViewQuery } from "./model";

const EMPTY: ApprovalsPage = { items: [], nextCursor: null };

/** The first page of one view of a company's approval requests. */
export function useCompanyApprovals(rootTeamId: string | null, view: ApprovalView = "all") {
  const root = rootTeamId ?? "none";
  const { data, isLoading, isRefreshing, hasLoaded, error, refresh } = useStaleResource({
    cache: approvalsCache,
    key: approvalsCacheKey(root, view),
    enabled: rootTeamId !== null,
    initial: EMPTY,
    fetcher: () => window.approvals.listRequests(root, approvalsViewQuery(view)),
    refreshOnFocus: true,
    invalidateOn: onCompanyApprovalsChanged,
    shouldHandle: (change) => (change?.rootTeamId ?? root) === root,
  });
  return { items: data.items, hasMore: data.nextCursor !== null, isLoading, isRefreshing, hasLoaded, error, refresh };
}
