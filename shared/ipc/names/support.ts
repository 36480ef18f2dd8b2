import type { NamesOf } from "../requests";

export const supportNames: NamesOf<"support"> = {
  createTicket: true,
  listMyTickets: true,
  getTicket: true,
  replyToTicket: true,
  closeTicket: true,
  deleteMessage: true,
  deleteAttachment: true,
  uploadAttachment: true,
  uploadDiagnosticsLog: true,
};
