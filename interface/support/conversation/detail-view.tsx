import { formatSupportTicketStatusLabel, isSupportTicketClosed } from "@shared/support/ticket-rules";
import type { SupportTicketDetailTicket } from "@shared/support/tickets";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { formatAbsoluteDateTime, formatRelativeTimeWithin } from "../../kit/dates/format";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { FormAlert } from "../../kit/fields/form-alert";
import { Tooltip } from "../../kit/floating/tooltip";
import { RdIcon } from "../../kit/rd-icon";
import { useToast } from "../../kit/toasts/toast-provider";
import { SupportTicketReplyComposer } from "./composer";
import { SupportTicketPageHeader, SupportTicketThreadPanel, type TicketLayout } from "./frame";
import { RemoveReplyDialog } from "./remove-reply-dialog";
import { SupportTicketDetailSkeleton } from "./skeleton";
import { SupportTicketThread } from "./thread";
import { useSupportTicketDetail } from "./use-ticket-detail";
import "./conversation.css";

interface SupportTicketDetailViewProps {
  ticketId: string;
  layout?: TicketLayout;
  /** If set, closed tickets can be hidden. */
  onHideTicket?: (ticketId: string) => void;
  /** Closes the conversation. */
  onBack: () => void;
  /** Called after the user has replied or closed the ticket. */
  onTicketUpdated?: () => void;
}

/** A support ticket with its messages. */
export default function SupportTicketDetailView(props: SupportTicketDetailViewProps) {
  const { ticketId, layout = "page", onBack, onHideTicket, onTicketUpdated } = props;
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
    return <SupportTicketDetailSkeleton layout={layout} onBack={onBack} />;
  }
  if (error || !detail) {
    return (
      <div className={`ticket ticket--${layout} ticket--failed`}>
        <FormAlert variant="error" message={error ?? t("Ticket unavailable")} />
        <Button variant="ghost" onClick={onBack}>
          {layout === "page" ? t("Back to tickets") : t("Close")}
        </Button>
      </div>
    );
  }
  return (
    <div className={`ticket ticket--${layout}`}>
      <SupportTicketDetailHeader
        ticket={detail.ticket}
        layout={layout}
        onBack={onBack}
        onHideTicket={onHideTicket}
        onRequestClose={() => closing.ask(ticketId)}
      />
      <SupportTicketThreadPanel layout={layout}>
        <SupportTicketThread detail={detail} onDelete={setDeleteTargetId} />
      </SupportTicketThreadPanel>
      <SupportTicketReplyComposer detail={detail} onReplied={() => updated(true)} />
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

interface SupportTicketDetailHeaderProps
  extends Pick<SupportTicketDetailViewProps, "layout" | "onBack" | "onHideTicket"> {
  ticket: SupportTicketDetailTicket;
  onRequestClose: () => void;
}

function SupportTicketDetailHeader(props: SupportTicketDetailHeaderProps) {
  const { ticket, layout, onBack, onHideTicket, onRequestClose } = props;
  const { t } = useTranslation();
  const { id, subject, status, createdAt } = ticket;
  const chip = (
    <Chip variant="status" tone={STATUS_TONES[status]}>
      <i className="ui-dot" style={{ "--dot": "currentColor" }} />
      {formatSupportTicketStatusLabel(status)}
    </Chip>
  );
  const created = (
    <Tooltip content={formatAbsoluteDateTime(createdAt)}>
      {t("Created {{time}}", { time: formatRelativeTimeWithin(createdAt) })}
    </Tooltip>
  );
  const action = isSupportTicketClosed(status) ? (
    onHideTicket && (
      <Button variant="ghost" size="sm" onClick={() => onHideTicket(id)}>
        {t("Hide ticket")}
      </Button>
    )
  ) : (
    <Button variant="ghost" size="sm" onClick={onRequestClose}>
      <RdIcon name="check" size="sm" />
      {t("Close ticket")}
    </Button>
  );
  return layout === "page" ? (
    <SupportTicketPageHeader title={subject} caption={created} afterTitle={chip} actions={action} onBack={onBack} />
  ) : (
    <div className="ticket__head">
      <h2>{subject}</h2>
      {action}
      <div className="ticket__meta">
        {chip}
        <span aria-hidden="true">·</span>
        {created}
      </div>
    </div>
  );
}
