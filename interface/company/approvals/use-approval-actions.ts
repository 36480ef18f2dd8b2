import type { ApprovalDecision, ApprovalRequest, ApprovalRequestPatch } from "@shared/company/approvals";
import { msg } from "@shared/i18n/msg";
import { useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { mapApiErrorToFields } from "../../base/field-errors";
import { t } from "../../base/i18n";
import { useDraftText, writeDraft } from "../../data/drafts";
import { useToast } from "../../kit/toasts/toast-provider";
import { validateApprovalDecision } from "./rules";
import { writeApproval } from "./store";

const DONE_TOASTS = {
  approved: msg("Request approved"),
  rejected: msg("Request rejected"),
  cancel: msg("Request cancelled"),
  update: msg("Request updated"),
};

type Operation = keyof typeof DONE_TOASTS;

export type ApprovalActions = ReturnType<typeof useApprovalActions>;

/** The actions for one request. Screens that show it are updated automatically. */
export function useApprovalActions(
  rootTeamId: string,
  requestId: string,
  onDecided?: (request: ApprovalRequest) => void,
) {
  const { toast } = useToast();
  // Keeps the comment if the user looks at another request in between.
  const draftKey = `approval-comment:${requestId}`;
  const comment = useDraftText(draftKey);
  const [commentError, setCommentError] = useState<string | null>(null);
  const [pending, setPending] = useState<Operation | null>(null);
  const [error, setError] = useState<string | null>(null);

  async function run(operation: Operation, send: () => Promise<ApprovalRequest>) {
    setPending(operation);
    try {
      const request = await writeApproval({ rootTeamId, requestId }, send);
      toast.success(t(DONE_TOASTS[operation]));
      return request;
    } finally {
      setPending((current) => (current === operation ? null : current));
    }
  }

  return {
    comment,
    commentError,
    pending,
    /** The error of the last decision. */
    error,
    setError,

    setComment(text: string) {
      writeDraft(draftKey, text);
      if (text.trim() !== "") {
        setCommentError(null);
      }
    },

    /** Never rejects. */
    async decide(decision: ApprovalDecision["decision"]): Promise<void> {
      const problem = validateApprovalDecision(decision, comment);
      setCommentError(problem);
      if (problem) {
        return;
      }
      setError(null);
      const body = { decision, comment: comment.trim() || null };
      try {
        const request = await run(decision, () => window.approvals.decideRequest(rootTeamId, requestId, body));
        writeDraft(draftKey, "");
        onDecided?.(request);
      } catch (failure) {
        const refusedComment = mapApiErrorToFields(failure).comment ?? null;
        setCommentError(refusedComment);
        setError(refusedComment ? null : resolveErrorMessage(failure));
      }
    },

    /** Rejects on errors, which the confirmation dialog shows. */
    async cancel(): Promise<void> {
      setError(null);
      await run("cancel", () => window.approvals.cancelRequest(rootTeamId, requestId));
      writeDraft(draftKey, "");
    },

    /** Rejects on errors, which the form shows. */
    update: (body: ApprovalRequestPatch) =>
      run("update", () => window.approvals.updateRequest(rootTeamId, requestId, body)),
  };
}
