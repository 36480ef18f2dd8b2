import type { NamesOf } from "../requests";

export const supportNames: NamesOf<"support"> = {
  createTicket: "service",
  listMyTickets: "service",
  getTicket: "service",
  replyToTicket: "service",
  closeTicket: "service",
  deleteMessage: "service",
  deleteAttachment: "service",
  uploadAttachment: "main",
  uploadDiagnosticsLog: "main",
};
