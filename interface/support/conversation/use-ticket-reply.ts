import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveSupportTicketSubmitErrorState } from "@shared/support/submit-error";
import { isSupportTicketBodyLengthValid } from "@shared/support/ticket-rules";
import { useState, useSyncExternalStore } from "react";
import { createBus } from "../../base/bus";
import { useTranslation } from "../../base/i18n";
import { registerClearableCache } from "../../data/client-caches";
import { registerUnsavedWork } from "../../data/pending-writes";
import { watchAccount } from "../../data/write-queue";
import { useToast } from "../../kit";
import { uploadPendingAttachments } from "../attachments";

interface ReplyDraft {
  body: string;
  files: readonly File[];
  submitting: boolean;
}

const NO_DRAFT: ReplyDraft = { body: "", files: [], submitting: false };

/** By ticket, and beyond the view's life: the dock goes whenever another pane needs its place. */
const drafts = new Map<string, ReplyDraft>();
const draftsChanged = createBus();
registerClearableCache(() => drafts.clear());
registerUnsavedWork(() => [...drafts.values()].some(({ body, files }) => body.trim() !== "" || files.length > 0));

export function useSupportTicketReply({ ticketId, onReplied }: { ticketId: string; onReplied: () => Promise<void> }) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const read = () => drafts.get(ticketId) ?? NO_DRAFT;
  const draft = useSyncExternalStore(draftsChanged.subscribe, read);
  const [replyAttachmentError, setReplyAttachmentError] = useState<string | null>(null);
  const [replyError, setReplyError] = useState<string | null>(null);

  function change(part: Partial<ReplyDraft>): void {
    drafts.set(ticketId, { ...read(), ...part });
    draftsChanged.notify();
  }

  async function handleReply(): Promise<void> {
    const { body, files, submitting } = read();
    if (submitting || !isSupportTicketBodyLengthValid(body.trim().length)) {
      return;
    }
    const isSameAccount = watchAccount();
    change({ submitting: true });
    setReplyError(null);
    try {
      const message = await window.support.replyToTicket(ticketId, { body: body.trim() });
      const warnings = await uploadPendingAttachments({ ticketId, messageId: message.id, isSameAccount }, files);
      if (warnings.length > 0) {
        toast.info(warnings.join(" "));
      }
      change({ body: "", files: [] });
      setReplyAttachmentError(null);
      await onReplied();
      toast.success(t("Reply sent"));
    } catch (failure) {
      const refusal = resolveSupportTicketSubmitErrorState(normalizeAuthIpcError(failure));
      const message = refusal.bannerMessage ?? Object.values(refusal.fieldErrors)[0];
      setReplyError(message ? t(message) : null);
      if (refusal.toastMessage) {
        toast.error(t(refusal.toastMessage));
      }
    }
    change({ submitting: false });
  }

  return {
    replyBody: draft.body,
    setReplyBody: (body: string) => change({ body }),
    replyFiles: draft.files,
    setReplyFiles: (files: readonly File[]) => change({ files }),
    replyAttachmentError,
    setReplyAttachmentError,
    replyError,
    submitting: draft.submitting,
    handleReply,
  };
}
