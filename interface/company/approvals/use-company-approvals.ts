import { useResource } from "../../data/resource";
import type { ApprovalView } from "./model";
import { approvalLists } from "./store";

/** The pages of one view of a company's approval requests that have been loaded. */
export function useCompanyApprovals(rootTeamId: string | null, view: ApprovalView = "all") {
  const { data, ...state } = useResource(approvalLists, rootTeamId ? { rootTeamId, view } : null, {
    refreshOnFocus: true,
  });
  return { ...state, items: data.items, hasMore: data.nextCursor !== null };
}
