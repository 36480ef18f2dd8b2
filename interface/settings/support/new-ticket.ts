import { cutText } from "@shared/common/cut-text";
import { shouldOfferSupportTicketLogAttachment } from "@shared/support/ticket-rules";
import {
  type CreateSupportTicketRequest,
  type CreateSupportTicketResponse,
  SUPPORT_TICKET_BODY_MAX,
  type SupportTicketCategory,
} from "@shared/support/tickets";
import type { SupportIncident } from "../../app/support-error-prefill";
import { makeOnce } from "../../data/lost-answers";
import { refuseInOtherAccount, watchAccount } from "../../data/write-queue";
import { uploadPendingAttachments } from "../../support/attachments";
import { buildDesktopSupportTicketContext } from "../../support/diagnostics";
import { peekMyTickets } from "../../support/my-tickets";

const DEFAULT_CRASH_TICKET_BODY = "The app hit an unexpected error.";
const APPENDIX_SEPARATOR = "\n\n---\nError details\n";

export interface NewTicket {
  category: SupportTicketCategory;
  subject: string;
  body: string;
  includeLog: boolean;
  incident: SupportIncident | null;
  files: readonly File[];
}

const formatSupportIncidentAppendix = ({ errorMessage, viewPath, occurredAt }: SupportIncident): string =>
  [`Error: ${errorMessage}`, viewPath && `View: ${viewPath}`, occurredAt && `Time: ${occurredAt}`]
    .filter(Boolean)
    .join("\n");

/** The ticket's first message. If it is too long, the user's text is shortened, not the error details. */
export function composeSupportTicketBody(
  userBody: string,
  incident: SupportIncident | null,
  maxLength = SUPPORT_TICKET_BODY_MAX,
): string {
  if (!incident) {
    return cutText(userBody.trim(), maxLength);
  }
  const lead = userBody.trim() || DEFAULT_CRASH_TICKET_BODY;
  const appendix = APPENDIX_SEPARATOR + formatSupportIncidentAppendix(incident);
  const room = maxLength - appendix.length;
  return room > 0 ? cutText(lead, room) + appendix : cutText(lead + appendix, maxLength);
}

function createTicketOnce(request: CreateSupportTicketRequest): Promise<CreateSupportTicketResponse> {
  const { category, subject, body } = request;
  return makeOnce({
    key: `ticket ${category} ${subject} ${body}`,
    known: peekMyTickets(),
    send: () => window.support.createTicket(request),
    async findMade(isNew) {
      const { tickets } = await window.support.listMyTickets({ limit: 50 });
      const made = tickets.find(
        (ticket) => ticket.subject === subject && ticket.category === category && isNew(ticket),
      );
      const opening = made && (await window.support.getTicket(made.id)).messages.find((sent) => sent.body === body);
      return opening && { ...made, initialMessageId: opening.id };
    },
  });
}

/** Only rejects if no ticket was created. If a file can't be attached, the result contains a warning. */
export async function submitSupportTicketWithAttachments(ticket: NewTicket, deepLinkPath: string) {
  const { category, subject, body, incident, includeLog, files } = ticket;
  const isSameAccount = watchAccount();
  const context = await buildDesktopSupportTicketContext(deepLinkPath);
  refuseInOtherAccount(isSameAccount);
  const { id: ticketId, initialMessageId: messageId } = await createTicketOnce({
    category,
    subject: subject.trim(),
    body: composeSupportTicketBody(body, incident),
    context,
  });

  const attachmentWarnings: string[] = [];
  if (shouldOfferSupportTicketLogAttachment(category, includeLog)) {
    try {
      refuseInOtherAccount(isSameAccount);
      await window.support.uploadDiagnosticsLog(ticketId, messageId);
    } catch {
      attachmentWarnings.push("Ticket submitted, but the app log could not be attached.");
    }
  }
  attachmentWarnings.push(...(await uploadPendingAttachments({ ticketId, messageId, isSameAccount }, files)));
  return { ticketId, attachmentWarnings };
}
