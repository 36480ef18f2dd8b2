import { resolveErrorMessage } from "../../base/error-messages";
import { useResource } from "../../data/resource";
import { approvalRequests } from "./store";

/** One request by its id, kept in step with what anybody does to it. Null loads nothing. */
export function useApprovalRequest(rootTeamId: string | null, requestId: string | null) {
  const key = rootTeamId && requestId ? { rootTeamId, requestId } : null;
  const { data: request, isLoading, isUnavailable, failure } = useResource(approvalRequests, key);
  return {
    request,
    isLoading,
    /** Only while there is no request to show. */
    error: isUnavailable ? resolveErrorMessage(failure, "Couldn't load this request.") : null,
  };
}
