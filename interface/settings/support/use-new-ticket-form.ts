import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveSupportTicketSubmitErrorState } from "@shared/support/submit-error";
import type { SupportTicketCategory } from "@shared/support/tickets";
import { useEffectEvent, useLayoutEffect, useRef } from "react";
import { useLocation } from "react-router";
import { consumeSupportErrorPrefill } from "../../app/support-error-prefill";
import { useTranslation } from "../../base/i18n";
import { useForm } from "../../kit/fields/use-form";
import { useToast } from "../../kit/toasts/toast-provider";
import { type NewTicket, submitSupportTicketWithAttachments } from "./new-ticket";

export interface NewTicketOptions {
  open: boolean;
  initialCategory: SupportTicketCategory | null;
  initialIncludeLog: boolean;
  /** Not called if the dialog was closed in the meantime. */
  onCreated: (ticketId: string) => void;
}

export function useNewTicketForm({ open, initialCategory, initialIncludeLog, onCreated }: NewTicketOptions) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { pathname, search } = useLocation();
  const initial: NewTicket = {
    category: initialCategory ?? "other",
    subject: "",
    body: "",
    includeLog: initialIncludeLog,
    incident: null,
    files: [],
  };

  /** Resolves to null if a toast has already shown the error. */
  async function submit(ticket: NewTicket): Promise<string | null> {
    try {
      const { ticketId, attachmentWarnings } = await submitSupportTicketWithAttachments(ticket, pathname + search);
      if (attachmentWarnings.length > 0) {
        toast.info(attachmentWarnings.join(" "));
      } else {
        toast.success(t("Support ticket created"));
      }
      return ticketId;
    } catch (failure) {
      const { toastMessage } = resolveSupportTicketSubmitErrorState(normalizeAuthIpcError(failure));
      if (!toastMessage) {
        throw failure;
      }
      toast.error(t(toastMessage));
      return null;
    }
  }

  const form = useForm({
    open,
    initial,
    submit,
    written: ["subject", "body"],
    onDone: (ticketId) => ticketId && onCreated(ticketId),
  });

  const start = useEffectEvent(() => {
    const prefill = consumeSupportErrorPrefill();
    const { subject = "", body = "", attachLog = initialIncludeLog, incident = null } = prefill ?? {};
    form.reset({ ...initial, subject, body, includeLog: attachLog, incident });
  });
  // The details of a crash can only be read once, so make sure that this runs once.
  const startedFor = useRef<string | null>(null);
  // A layout effect, because later it could overwrite what the user has typed.
  useLayoutEffect(() => {
    const request = open ? `${initialCategory} ${initialIncludeLog}` : null;
    if (request !== null && request !== startedFor.current) {
      start();
    }
    startedFor.current = request;
  }, [open, initialCategory, initialIncludeLog]);

  return form;
}
