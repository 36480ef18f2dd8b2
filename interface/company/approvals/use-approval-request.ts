import { resolveErrorMessage } from "../../base/error-messages";
import { useResource } from "../../data/resource";
import { approvalRequests } from "./store";

/** Loads one request and keeps it up to date. Null loads nothing. */
export function useApprovalRequest(rootTeamId: string | null, requestId: string | null) {
  const key = rootTeamId && requestId ? { rootTeamId, requestId } : null;
  const { data: request, isLoading, isUnavailable, failure } = useResource(approvalRequests, key);
  return {
    request,
    isLoading,
    /** Null if an older version can be shown. */
    error: isUnavailable ? resolveErrorMessage(failure, "Couldn't load this request.") : null,
  };
}
