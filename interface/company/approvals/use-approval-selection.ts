import type { ApprovalRequest } from "@shared/company/approvals";
import { useState } from "react";
import { useApprovalRequest } from "./use-approval-request";

interface SelectionInputs {
  rootTeamId: string;
  /** The request that the address names. */
  routeId: string | undefined;
  /** All that is loaded of the shown view. */
  items: readonly ApprovalRequest[];
  /** Is taken when no other is named or held. */
  first: ApprovalRequest | undefined;
}

/**
 * The request in the reading pane. It stays there however the queue moves, until `release` or another address:
 * a decision must reach the request that was read.
 */
export function useApprovalSelection({ rootTeamId, routeId, items, first }: SelectionInputs) {
  const [held, setHeld] = useState<{ routeId: string | undefined; request: ApprovalRequest } | null>(null);
  const heldId = held?.routeId === undefined ? held?.request.id : undefined;
  const id = routeId ?? heldId ?? first?.id;

  const listed = items.find((item) => item.id === id);
  const alone = useApprovalRequest(rootTeamId, listed ? null : (id ?? null));
  const current = listed ?? alone.request;
  const last = held && held.request.id === id ? held.request : null;
  // Another view's cache may still hold an earlier state of it.
  const request = current && !(last && Date.parse(last.updatedAt) > Date.parse(current.updatedAt)) ? current : last;
  if (request && (request !== last || routeId !== held?.routeId)) {
    setHeld({ routeId, request });
  }

  return {
    id,
    request,
    isLoading: !request && alone.isLoading,
    error: alone.error,
    /** Lets the first of the queue take the pane. Given a request, only if that is the one held. */
    release: (only?: ApprovalRequest) =>
      setHeld((now) => (now?.routeId === undefined && (!only || only.id === now?.request.id) ? null : now)),
  };
}
