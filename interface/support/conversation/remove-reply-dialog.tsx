import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveSupportTicketMessageDeleteErrorState } from "@shared/support/submit-error";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useToast } from "../../kit/toasts/toast-provider";
import type { LoadDetail } from "./use-ticket-detail";

interface RemoveReplyDialogProps {
  ticketId: string;
  /** The dialog is open while this is set. */
  messageId: string | null;
  reload: LoadDetail;
  onDone: () => void;
  onBack: () => void;
}

export function RemoveReplyDialog({ ticketId, messageId, reload, onDone, onBack }: RemoveReplyDialogProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const [deleting, setDeleting] = useState(false);

  function explain(failure: unknown) {
    const { action, toastMessage } = resolveSupportTicketMessageDeleteErrorState(normalizeAuthIpcError(failure));
    if (toastMessage) {
      toast.error(t(toastMessage));
    }
    if (action !== "toast") {
      onDone();
      void (action === "refresh" ? reload() : onBack());
    }
  }

  async function remove(id: string) {
    setDeleting(true);
    try {
      await window.support.deleteMessage(ticketId, id);
      onDone();
      await reload({ silent: true });
      toast.success(t("Reply removed"));
    } catch (failure) {
      explain(failure);
    }
    setDeleting(false);
  }

  return (
    <ConfirmDialog
      open={messageId !== null}
      title={t("Remove this reply?")}
      message={t("This can't be undone.")}
      confirmLabel={t("Remove reply")}
      tone="danger"
      isLoading={deleting}
      onConfirm={() => messageId && void remove(messageId)}
      onCancel={() => deleting || onDone()}
    />
  );
}
