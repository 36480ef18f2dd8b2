import type { ApprovalDecision, ApprovalRequest, ApprovalRequestPatch } from "@shared/company/approvals";
import { t } from "../../base/i18n";
import { sameIds } from "../../core/teams/sharing/share-access";

/** Whether the user may edit it, which is also whether they may cancel it. */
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

/** Only what differs: approvers that are sent, even the same ones, start the chain again. */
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
