import { useEffect, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { noteRateLimitedFromError } from "../../base/rate-limit";
import { type ApprovalView, countWaitingOnUser } from "./model";
import { loadMoreApprovals } from "./store";
import { useCompanyApprovals } from "./use-company-approvals";
import { formatWaitingApprovalsCount } from "./waiting-count";

export type ApprovalsQueue = ReturnType<typeof useApprovalsQueue>;

/**
 * The view of the approvals page with its list. Changes to "all" if no request is waiting, unless the user has chosen a
 * view.
 */
export function useApprovalsQueue(rootTeamId: string, userId: string | undefined) {
  const waiting = useCompanyApprovals(rootTeamId, "waiting");
  const waitingCount = countWaitingOnUser(waiting.items, userId);
  const [chosenView, setView] = useState<ApprovalView | null>(null);

  // False until the list has been read: an empty cached list may be older than the request that the user wants to see.
  const [isWaitingCurrent, setWaitingCurrent] = useState(false);
  const { refresh: refreshWaiting } = waiting;
  useEffect(() => {
    void refreshWaiting().then(() => setWaitingCurrent(true));
    // Also if it is fresh, because "Approve" waits for this.
    void refreshWaiting({ force: true });
  }, [refreshWaiting]);
  const mayTurn = chosenView === null && waitingCount === 0 && !waiting.hasMore;
  if (mayTurn && isWaitingCurrent && waiting.hasLoaded && !waiting.error) {
    setView("all");
  }

  const [remembered] = useState(waiting.items);

  const view = chosenView ?? "waiting";
  const list = useCompanyApprovals(rootTeamId, view);
  const more = useLoadMore(rootTeamId, view);
  return {
    ...list,
    ...more,
    isLoading: list.isLoading || (mayTurn && !isWaitingCurrent),
    error: list.error ?? more.error,
    /** False until they have been read: the requests on screen may say what they said on the last visit. */
    isCurrent: waiting.items !== remembered,
    view,
    setView,
    waitingLabel: formatWaitingApprovalsCount(waitingCount, waiting.hasMore),
  };
}

function useLoadMore(rootTeamId: string, view: ApprovalView) {
  const [attempt, setAttempt] = useState<{ view: ApprovalView; error: string | null } | null>(null);
  const own = attempt?.view === view ? attempt : null;

  async function loadMore() {
    const begun = { view, error: null };
    const end = (error: string | null) =>
      setAttempt((current) => (current !== begun ? current : error ? { view, error } : null));
    setAttempt(begun);
    try {
      await loadMoreApprovals({ rootTeamId, view });
      end(null);
    } catch (failure) {
      noteRateLimitedFromError(failure);
      end(resolveErrorMessage(failure, "Couldn't load more requests."));
    }
  }
  return { loadMore, isLoadingMore: own?.error === null, error: own?.error ?? null };
}
