import { supportTicketSummariesHaveChanges } from "@shared/support/ticket-rules";
import type { SupportTicketSummary } from "@shared/support/tickets";
import { onSupportTicketsDataChanged } from "../data/data-events";
import { createResource, useResource } from "../data/resource";

const MINE = "mine";

const myTickets = createResource({
  keyOf: (key: typeof MINE) => key,
  initial: [],
  async read(_, held: readonly SupportTicketSummary[] | undefined): Promise<readonly SupportTicketSummary[]> {
    const { tickets } = await window.support.listMyTickets({ limit: 50 });
    return held && !supportTicketSummariesHaveChanges(held, tickets) ? held : tickets;
  },
  changedBy: onSupportTicketsDataChanged,
});

/** Updated after events. Without an event stream, the dock's provider polls. */
export const useMyTickets = () => useResource(myTickets, MINE);

export const reloadMyTickets = () => myTickets.load(MINE, { force: true });

/** The tickets as last loaded. */
export const peekMyTickets = () => myTickets.peek(MINE) ?? [];
