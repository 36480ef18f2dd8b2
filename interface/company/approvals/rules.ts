import type { ApprovalDecision, ApprovalRequest, ApprovalRequestPatch } from "@shared/company/approvals";
import { t } from "../../base/i18n";
import { sameIds } from "../../core/teams/sharing/share-access";

/** Whoever may edit a request may also cancel it. */
export const canEditApproval = (
  { status, requesterUserId }: Pick<ApprovalRequest, "status" | "requesterUserId">,
  userId: string | null | undefined,
  canManageFlows: boolean,
): boolean => status === "pending" && (canManageFlows || requesterUserId === userId);

export const validateApprovalDecision = (decision: ApprovalDecision["decision"], comment: string): string | null =>
  decision === "rejected" && comment.trim() === "" ? t("Add a reason so the requester knows what to change.") : null;

export interface ApprovalDraft {
  title: string;
  description: string;
  approverUserIds: readonly string[];
}

/** Only includes changed fields. Sending the approvers, even unchanged ones, would restart the chain. */
export function buildApprovalUpdatePayload(
  request: Pick<ApprovalRequest, keyof ApprovalDraft>,
  draft: ApprovalDraft,
): ApprovalRequestPatch {
  const title = draft.title.trim();
  const description = draft.description.trim() || null;
  return {
    ...(title !== request.title && { title }),
    ...(description !== request.description && { description }),
    ...(!sameIds(draft.approverUserIds, request.approverUserIds) && { approverUserIds: [...draft.approverUserIds] }),
  };
}
