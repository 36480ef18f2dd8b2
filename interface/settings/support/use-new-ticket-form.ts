import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveSupportTicketSubmitErrorState } from "@shared/support/submit-error";
import type { SupportTicketCategory } from "@shared/support/tickets";
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { useLocation } from "react-router";
import { consumeSupportErrorPrefill } from "../../app/support-error-prefill";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { trackWrite } from "../../data/pending-writes";
import { useForm, useToast } from "../../kit";
import { type NewTicket, submitSupportTicketWithAttachments } from "./new-ticket";

export interface NewTicketOptions {
  open: boolean;
  initialCategory: SupportTicketCategory | null;
  initialIncludeLog: boolean;
  /** Not called once the dialog has been closed or left. */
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

  const opening = useRef<symbol | null>(null);
  useEffect(() => {
    opening.current = open ? Symbol() : null;
    return () => {
      opening.current = null;
    };
  }, [open]);

  /** Answers null for a refusal that a toast has told. */
  async function submit(ticket: NewTicket): Promise<string | null> {
    const sentIn = opening.current;
    try {
      const { ticketId, attachmentWarnings } = await trackWrite(
        submitSupportTicketWithAttachments(ticket, pathname + search),
      );
      if (attachmentWarnings.length > 0) {
        toast.info(attachmentWarnings.join(" "));
      } else {
        toast.success(t("Support ticket created"));
      }
      return ticketId;
    } catch (failure) {
      const { toastMessage } = resolveSupportTicketSubmitErrorState(normalizeAuthIpcError(failure));
      if (!toastMessage && opening.current === sentIn) {
        throw failure;
      }
      toast.error(toastMessage ?? resolveErrorMessage(failure));
      return null;
    }
  }

  const form = useForm({ open, initial, submit, onDone: (ticketId) => ticketId && onCreated(ticketId) });

  const start = useEffectEvent(() => {
    const prefill = consumeSupportErrorPrefill();
    const { subject = "", body = "", attachLog = initialIncludeLog, incident = null } = prefill ?? {};
    form.reset({ ...initial, subject, body, includeLog: attachLog, incident });
  });
  // A crash's details can be taken only once, so an effect that runs twice must not start twice.
  const startedFor = useRef<string | null>(null);
  // Before the dialog can take a key, which starting would wipe out.
  useLayoutEffect(() => {
    const request = open ? `${initialCategory} ${initialIncludeLog}` : null;
    if (request !== null && request !== startedFor.current) {
      start();
    }
    startedFor.current = request;
  }, [open, initialCategory, initialIncludeLog]);

  return form;
}
