import type { ApprovalRequest } from "@shared/company/approvals";
import { msg } from "@shared/i18n/msg";
import { useNavigate, useParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { approvalRequestHref } from "../../core/company/links";
import { Avatar } from "../../kit/avatar";
import { Button } from "../../kit/button";
import { RelativeTime } from "../../kit/dates/relative-time";
import { WindowedList } from "../../kit/rows/windowed-list";
import { EmptyState } from "../../kit/states/empty-state";
import type { CompanyDirectory } from "../directory";
import { approvalSubjectKindLabel } from "../labels";
import { CompanyListSkeleton } from "../skeletons";
import { idOfRecord } from "../table";
import type { ApprovalView } from "./model";
import { ApprovalStatusChip } from "./status-chip";
import type { ApprovalsQueue } from "./use-approvals-queue";

const EMPTY_COPY: Readonly<Record<ApprovalView, { title: string; hint: string }>> = {
  waiting: { title: msg("You're all caught up"), hint: msg("Requests waiting on your decision show up here.") },
  mine: { title: msg("No requests from you"), hint: msg("Requests you create show up here.") },
  all: { title: msg("No approval requests"), hint: msg("Requests across the company show up here.") },
};

interface ApprovalQueueProps {
  queue: ApprovalsQueue;
  requests: readonly ApprovalRequest[];
  selectedId: string;
  directory: CompanyDirectory;
}

export function ApprovalQueue({ queue, requests, selectedId, directory }: ApprovalQueueProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { requestId: routeId } = useParams();

  const renderRow = ({ id, rootTeamId, requesterUserId, title, subjectKind, status, createdAt }: ApprovalRequest) => (
    <button
      type="button"
      className="queue-row queue-row--request"
      data-opens
      aria-current={id === selectedId || undefined}
      onClick={() => void navigate(approvalRequestHref(rootTeamId, id), { replace: id === routeId })}
    >
      <Avatar size="row" id={requesterUserId} name={directory.nameFor(requesterUserId)} />
      <span className="queue-row__content">
        <span className="queue-row__title clip">{title}</span>
        <RelativeTime iso={createdAt} />
        <span className="queue-row__line">
          <span className="clip">
            {directory.nameApart(requesterUserId)} · {approvalSubjectKindLabel(subjectKind)}
          </span>
          {status !== "pending" && <ApprovalStatusChip status={status} />}
        </span>
      </span>
    </button>
  );

  const { title, hint } = EMPTY_COPY[queue.view];
  return (
    <div className="queue__list">
      {queue.isLoading ? (
        <CompanyListSkeleton rows={4} tall />
      ) : requests.length === 0 ? (
        !queue.isUnavailable && <EmptyState compact title={t(title)} hint={t(hint)} />
      ) : (
        <WindowedList label={t("Approval requests")} items={requests} getId={idOfRecord} renderItem={renderRow} />
      )}
      {queue.hasMore && (
        <div className="queue__more">
          <Button size="sm" loading={queue.isLoadingMore} onClick={() => void queue.loadMore()}>
            {t("Load more")}
          </Button>
        </div>
      )}
    </div>
  );
}
