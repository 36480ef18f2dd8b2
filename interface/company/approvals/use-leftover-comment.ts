import type { ApprovalRequest } from "@shared/company/approvals";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { useEffect, useEffectEvent } from "react";
import { t } from "../../base/i18n";
import { useToast } from "../../kit/toasts/toast-provider";
import { offerUnsentText } from "../../kit/toasts/unsent-text";
import { findOwnDecision } from "./model";
import type { ApprovalActions } from "./use-approval-actions";

/**
 * Looks after a typed comment when its field disappears because the request has changed. The comment is kept while the
 * user's turn is still to come. If it can't be sent any more, it is offered for copying.
 */
export function useLeftoverComment(
  request: ApprovalRequest | null,
  userId: string | undefined,
  { comment, setComment, dismissError }: ApprovalActions,
): void {
  const { toast } = useToast();
  const isStored = Boolean(request && findOwnDecision(request, userId));
  const isPending = request?.status === "pending";
  const isStillAsked = isPending && !isStored && request.approverUserIds.some((approver) => approver === userId);
  const isLeftover = request !== null && !isStillAsked;
  const drop = useEffectEvent(() => {
    if (comment && !isStored) {
      const reason = getUserErrorMessage(isPending ? "FORBIDDEN" : "APPROVAL_ALREADY_DECIDED");
      // A refused decision says the same in the page's alert, without the text.
      dismissError();
      toast.error(t(reason), offerUnsentText(toast, comment));
    }
    setComment("");
  });
  useEffect(() => {
    if (isLeftover) {
      drop();
    }
  }, [isLeftover]);
}
