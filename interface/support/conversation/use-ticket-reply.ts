import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { isServerUnreachableError } from "@shared/errors/connectivity";
import { resolveSupportTicketSubmitErrorState } from "@shared/support/submit-error";
import { isSupportTicketBodyLengthValid } from "@shared/support/ticket-rules";
import type { SupportTicketMessage } from "@shared/support/tickets";
import { useEffect, useEffectEvent, useState, useSyncExternalStore } from "react";
import { useTranslation } from "../../base/i18n";
import { makeOnce } from "../../data/lost-answers";
import { watchAccount } from "../../data/write-queue";
import { useStillShown } from "../../kit/dialog/use-still-shown";
import { useToast } from "../../kit/toasts/toast-provider";
import { uploadPendingAttachments } from "../attachments";
import { changeReplyDraft, type ReplyDraft, readReplyDraft, subscribeReplyDrafts } from "../reply-drafts";

interface ReplyOptions {
  ticketId: string;
  messages: readonly SupportTicketMessage[];
  onReplied: () => Promise<void>;
}

const isReply = ({ authorKind, body }: SupportTicketMessage, text: string) =>
  authorKind === "user" && body === text.trim();

const isAmong = (messages: readonly SupportTicketMessage[], { id }: SupportTicketMessage) =>
  messages.some((message) => message.id === id);

const sendReplyOnce = (ticketId: string, body: string, known: readonly SupportTicketMessage[]) =>
  makeOnce({
    key: `reply ${ticketId} ${body}`,
    known,
    send: () => window.support.replyToTicket(ticketId, { body }),
    async findMade(isNew) {
      const { messages } = await window.support.getTicket(ticketId);
      return messages.find((message) => isReply(message, body) && isNew(message));
    },
  });

export function useSupportTicketReply({ ticketId, messages, onReplied }: ReplyOptions) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const read = () => readReplyDraft(ticketId);
  const draft = useSyncExternalStore(subscribeReplyDrafts, read);
  const [replyAttachmentError, setReplyAttachmentError] = useState<string | null>(null);
  const [replyError, setReplyError] = useState<string | null>(null);
  const isStillShown = useStillShown();

  const change = (part: Partial<ReplyDraft>) => changeReplyDraft(ticketId, part);

  async function finishReply(obtain: (body: string) => Promise<SupportTicketMessage>): Promise<void> {
    const { body, files, submitting } = read();
    if (submitting) {
      return;
    }
    const isSameAccount = watchAccount();
    change({ submitting: true });
    setReplyError(null);
    try {
      const { id: messageId } = await obtain(body.trim());
      const warnings = await uploadPendingAttachments({ ticketId, messageId, isSameAccount }, files);
      if (!isSameAccount()) {
        return;
      }
      if (warnings.length > 0) {
        toast.info(warnings.join(" "));
      }
      // The user can write on while the ticket is reloaded.
      change({ body: "", files: [], unansweredAfter: null, submitting: false });
      setReplyAttachmentError(null);
      await onReplied();
      toast.success(t("Reply sent"));
    } catch (failure) {
      if (!isSameAccount()) {
        return;
      }
      const refusal = resolveSupportTicketSubmitErrorState(normalizeAuthIpcError(failure));
      const message = refusal.bannerMessage ?? Object.values(refusal.fieldErrors)[0];
      if (message) {
        (isStillShown() ? setReplyError : toast.error)(t(message));
      }
      if (refusal.toastMessage) {
        toast.error(t(refusal.toastMessage));
      }
      if (isServerUnreachableError(failure)) {
        change({ unansweredAfter: read().unansweredAfter ?? messages });
      }
      change({ submitting: false });
    }
  }

  // A reply without an answer may have been stored. Then only its files are left to send.
  const { unansweredAfter } = draft;
  const arrived =
    unansweredAfter && messages.find((message) => isReply(message, draft.body) && !isAmong(unansweredAfter, message));
  const finishArrived = useEffectEvent(() => arrived && void finishReply(async () => arrived));
  const arrivedId = arrived?.id;
  useEffect(() => {
    if (arrivedId && !draft.submitting) {
      finishArrived();
    }
  }, [arrivedId, draft.submitting]);

  return {
    replyBody: draft.body,
    setReplyBody: (body: string) => change({ body }),
    replyFiles: draft.files,
    setReplyFiles: (files: readonly File[]) => change({ files }),
    replyAttachmentError,
    setReplyAttachmentError,
    replyError,
    submitting: draft.submitting,
    async handleReply() {
      if (isSupportTicketBodyLengthValid(draft.body.trim().length)) {
        await finishReply((body) => sendReplyOnce(ticketId, body, messages));
      }
    },
  };
}
