import type { ApprovalDecision, ApprovalRequest, ApprovalRequestPatch } from "@shared/company/approvals";
import { t } from "../../base/i18n";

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

/** Receives only changed fields, because sending the approvers, even unchanged ones, restarts the chain. */
export const buildApprovalUpdatePayload = ({
  title,
  description,
  approverUserIds,
}: Partial<ApprovalDraft>): ApprovalRequestPatch => ({
  ...(title !== undefined && { title: title.trim() }),
  ...(description !== undefined && { description: description.trim() || null }),
  ...(approverUserIds && { approverUserIds: [...approverUserIds] }),
});
