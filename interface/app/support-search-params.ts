import { supportTicketCategorySchema } from "@shared/support/tickets";

/** Reads the query of a link to the support panel. */
export const parseSupportSearchParams = (searchParams: URLSearchParams) => ({
  category: supportTicketCategorySchema.safeParse(searchParams.get("category")).data ?? null,
  createTicket: searchParams.get("create") === "1",
  ticketId: searchParams.get("ticket"),
  attachLog: searchParams.get("attachLog") === "1",
});
