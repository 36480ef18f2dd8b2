import type { ApprovalStatus } from "@shared/company/approvals";
import { useTranslation } from "../../base/i18n";
import { Chip } from "../../kit/chip";
import { APPROVAL_STATUS_LABELS } from "../labels";

const STATUS_TONE = { pending: "warning", approved: "success", rejected: "danger", cancelled: "neutral" } as const;

export function ApprovalStatusChip({ status }: { status: ApprovalStatus }) {
  const { t } = useTranslation();
  return (
    <Chip variant="status" tone={STATUS_TONE[status]}>
      {t(APPROVAL_STATUS_LABELS[status], { context: "request" })}
    </Chip>
  );
}
