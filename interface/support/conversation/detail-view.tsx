import { formatSupportTicketStatusLabel, isSupportTicketClosed } from "@shared/support/ticket-rules";
import type { SupportTicketDetailTicket } from "@shared/support/tickets";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button, Chip, ConfirmDialog, FormAlert, RdIcon, Tooltip, useConfirmedAction, useToast } from "../../kit";
import { formatAbsoluteDateTime, formatRelativeTime } from "../../kit/dates/format";
import { SupportTicketReplyComposer } from "./composer";
import { RemoveReplyDialog } from "./remove-reply-dialog";
import { SupportTicketDetailSkeleton } from "./skeleton";
import { SupportTicketThread } from "./thread";
import { useSupportTicketDetail } from "./use-ticket-detail";
import "./conversation.css";

interface SupportTicketDetailViewProps {
  ticketId: string;
  /** Leaves the conversation. */
  onBack: () => void;
  /** After the user has replied or closed the ticket. */
  onTicketUpdated?: () => void;
}

/** One ticket as a conversation with support. */
export default function SupportTicketDetailView({ ticketId, onBack, onTicketUpdated }: SupportTicketDetailViewProps) {
  const { t } = useTranslation();
  const { detail, loading, error, loadDetail } = useSupportTicketDetail(ticketId);
  const { toast } = useToast();
  const [deleteTargetId, setDeleteTargetId] = useState<string | null>(null);
  const updated = (silent: boolean) => {
    onTicketUpdated?.();
    return loadDetail({ silent });
  };
  const closing = useConfirmedAction({
    async run(id: string) {
      await window.support.closeTicket(id);
      toast.success(t("Ticket closed"));
      void updated(false);
    },
    failureMessage: "Could not close the ticket. Try again.",
    onFailure: toast.error,
  });

  if (loading) {
    return <SupportTicketDetailSkeleton />;
  }
  if (error || !detail) {
    return (
      <div className="ticket ticket--failed">
        <FormAlert variant="error" message={error ?? t("Ticket unavailable")} />
        <Button variant="ghost" onClick={onBack}>
          {t("Close")}
        </Button>
      </div>
    );
  }
  return (
    <div className="ticket">
      <SupportTicketDetailHeader ticket={detail.ticket} onRequestClose={() => closing.ask(ticketId)} />
      <SupportTicketThread detail={detail} onDelete={setDeleteTargetId} />
      <SupportTicketReplyComposer ticket={detail.ticket} onReplied={() => updated(true)} />
      <ConfirmDialog
        {...closing.dialog}
        title={t("Close this ticket?")}
        message={t(
          "Mark it resolved when your issue is handled. You can open a new ticket anytime if you need more help.",
        )}
        confirmLabel={t("Close ticket")}
      />
      <RemoveReplyDialog
        ticketId={ticketId}
        messageId={deleteTargetId}
        reload={loadDetail}
        onDone={() => setDeleteTargetId(null)}
        onBack={onBack}
      />
    </div>
  );
}

const STATUS_TONES = {
  open: "info",
  awaiting_staff: "info",
  awaiting_user: "warning",
  escalated: "warning",
  closed: "success",
} as const;

interface SupportTicketDetailHeaderProps {
  ticket: SupportTicketDetailTicket;
  onRequestClose: () => void;
}

function SupportTicketDetailHeader({ ticket, onRequestClose }: SupportTicketDetailHeaderProps) {
  const { t } = useTranslation();
  const { subject, status, createdAt } = ticket;
  return (
    <div className="ticket__head">
      <h2>{subject}</h2>
      {!isSupportTicketClosed(status) && (
        <Button variant="ghost" size="sm" onClick={onRequestClose}>
          <RdIcon name="check" size="sm" />
          {t("Close ticket")}
        </Button>
      )}
      <div className="ticket__meta">
        <Chip variant="status" tone={STATUS_TONES[status]}>
          <i className="ui-dot" style={{ "--dot": "currentColor" }} />
          {t(formatSupportTicketStatusLabel(status))}
        </Chip>
        <span aria-hidden="true">·</span>
        <Tooltip content={formatAbsoluteDateTime(createdAt)}>
          {t("Created {{time}}", { time: formatRelativeTime(createdAt).replace("Just now", "just now") })}
        </Tooltip>
      </div>
    </div>
  );
}
