/*
 * Serves support tickets to their users and lets other code of the service answer as staff. A
 * ticket is one record that contains its messages, so a change to a message writes a new list to
 * the ticket. The status follows the conversation: it starts as open, a reply by the user sets
 * awaiting_staff, an answer by staff sets awaiting_user, and closing sets closed. Replies,
 * attachment changes and closing go through reachOpen, which refuses closed tickets.
 */
import { supportApi } from "@shared/api/support";
import { cutText } from "@shared/common/cut-text";
import type { FileAttachment } from "@shared/files/attachments";
import { isSupportTicketClosed, isUserDeletableSupportTicketMessage } from "@shared/support/ticket-rules";
import {
  type SupportTicketMessage,
  type SupportTicketSummary,
  supportTicketContextSchema,
  supportTicketDetailTicketSchema,
  supportTicketMessageSchema,
} from "@shared/support/tickets";
import { z } from "zod";
import type { Row } from "../access";
import { newId } from "../ids";
import { without } from "../listing";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";

/**
 * Messages are stored inside the ticket, although getTicket also returns them beside it.
 */
const storedTicketSchema = supportTicketDetailTicketSchema.extend({
  messages: z.array(supportTicketMessageSchema),
  context: supportTicketContextSchema.optional(),
});
type StoredTicket = z.infer<typeof storedTicketSchema>;

export const supportTickets = new Records("support-tickets", storedTicketSchema, {
  missing: "SUPPORT_TICKET_NOT_FOUND",
  event: "support_tickets.changed",
  // The event carries the ticket's id, so a listener can tell which ticket changed.
  eventDetails: ({ id: ticketId }) => ({ ticketId }),
});

const PREVIEW_MAX = 140;

function summarize(ticket: StoredTicket): SupportTicketSummary {
  // New messages are added at the end, so the last entry is the latest. A ticket without messages
  // gets null for both the preview and the time.
  const last = ticket.messages.at(-1);
  return {
    ...ticket,
    lastMessagePreview: last ? cutText(last.body, PREVIEW_MAX) : null,
    lastMessageAt: last?.createdAt ?? null,
  };
}

const written = (authorKind: SupportTicketMessage["authorKind"], body: string): SupportTicketMessage => ({
  id: newId(),
  body,
  authorKind,
  createdAt: new Date().toISOString(),
  attachments: [],
});

/** Answers a ticket as the support team would. The ticket then waits for the user. */
export function replyAsStaff(service: Service, ticketId: string, body: string): void {
  // The ticket is found by its id alone, with no check of a caller, because the answer doesn't
  // come from the ticket's user.
  const row = supportTickets.find(service, ticketId) ?? refuse(404, "SUPPORT_TICKET_NOT_FOUND");
  const messages = [...row.record.messages, written("staff", body)];
  supportTickets.change(service, row, { status: "awaiting_user", messages });
}

function reachOpen(call: Caller): Row<StoredTicket> {
  const row = supportTickets.reach(call);
  // Access is checked first, so the answer that a ticket is closed goes only to someone who can
  // reach it.
  return isSupportTicketClosed(row.record.status) ? refuse(409, "SUPPORT_TICKET_CLOSED") : row;
}

const findMessage = ({ messages }: StoredTicket, messageId: string): SupportTicketMessage =>
  messages.find(({ id }) => id === messageId) ?? refuse(404, "SUPPORT_TICKET_MESSAGE_NOT_FOUND");

/**
 * The callback gets the current attachments and returns the new list. If it throws, as it does for
 * an unknown attachment id, nothing has been written yet.
 */
export function changeAttachments(
  call: Caller & { path: { messageId: string } },
  change: (attachments: readonly FileAttachment[]) => FileAttachment[],
): SupportTicketMessage {
  const row = reachOpen(call);
  const message = findMessage(row.record, call.path.messageId);
  const changed = { ...message, attachments: change(message.attachments) };
  // Comparing by identity works because the message came from this same array. The changed copy
  // takes its place, so the order of messages stays the same.
  const messages = row.record.messages.map((other) => (other === message ? changed : other));
  supportTickets.change(call.service, row, { messages });
  return changed;
}

export const supportRoutes = serve(supportApi, {
  createTicket(call) {
    // The first message is kept in a variable because the response names its id, which the client
    // can use to refer to that message.
    const opening = written("user", call.body.body);
    const ticket = supportTickets.create(call, { status: "open", messages: [opening] });
    return { ...summarize(ticket), initialMessageId: opening.id };
  },

  listMyTickets(call) {
    const { page, limit } = call.query;
    const tickets = supportTickets
      .list({ ...call, query: {} })
      .sort((one, other) => (one.updatedAt < other.updatedAt ? 1 : -1));
    // Pages count from 1: page 2 with a limit of 20 takes the tickets at 20 to 39. With 45 tickets
    // there are 3 pages, and with none there are 0. A page past the end is an empty list.
    return {
      tickets: tickets.slice((page - 1) * limit, page * limit).map(summarize),
      page,
      pageSize: limit,
      total: tickets.length,
      totalPages: Math.ceil(tickets.length / limit),
    };
  },

  getTicket(call) {
    const ticket = supportTickets.get(call);
    return { ticket, messages: ticket.messages };
  },

  replyToTicket(call) {
    const row = reachOpen(call);
    const reply = written("user", call.body.body);
    // The status and the message change in one write, so no reader finds the reply with the old
    // status.
    supportTickets.change(call.service, row, { status: "awaiting_staff", messages: [...row.record.messages, reply] });
    return reply;
  },

  closeTicket: (call) => summarize(supportTickets.change(call.service, reachOpen(call), { status: "closed" })),

  deleteMessage(call) {
    // This uses reach and not reachOpen, because the rule below gets the status and decides about
    // closed tickets itself.
    const row = supportTickets.reach(call);
    const { messages, status } = row.record;
    const message = findMessage(row.record, call.path.messageId);
    if (!isUserDeletableSupportTicketMessage(messages, message, status)) {
      return refuse(403, "SUPPORT_TICKET_MESSAGE_NOT_DELETABLE");
    }
    supportTickets.change(call.service, row, { messages: messages.filter((other) => other !== message) });
  },

  deleteAttachment: (call) =>
    changeAttachments(call, (attachments) => without(attachments, call.path.attachmentId, "ATTACHMENT_NOT_FOUND")),
});
