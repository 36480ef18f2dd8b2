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

/** Follows the service's events. While there are none, the dock's provider polls for every reader. */
export const useMyTickets = () => useResource(myTickets, MINE);

export const reloadMyTickets = () => myTickets.load(MINE, { force: true });

/** As last read. */
export const peekMyTickets = () => myTickets.peek(MINE) ?? [];
