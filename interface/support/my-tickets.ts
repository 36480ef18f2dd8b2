import type { SupportTicketSummary } from "@shared/support/tickets";
import { createAccountCache } from "../data/client-caches";
import { onSupportTicketsDataChanged } from "../data/data-events";
import { useStaleFallbackPolling } from "../data/polling";
import { useStaleResource } from "../data/use-stale-resource";

const mySupportTicketsCache = createAccountCache<readonly SupportTicketSummary[]>();
const NO_TICKETS: readonly SupportTicketSummary[] = [];

const fetchMyTickets = async () => (await window.support.listMyTickets({ limit: 50 })).tickets;

export function useMyTickets() {
  const tickets = useStaleResource({
    cache: mySupportTicketsCache,
    key: "mine",
    initial: NO_TICKETS,
    fetcher: fetchMyTickets,
    invalidateOn: onSupportTicketsDataChanged,
    invalidationMode: "force",
  });
  useStaleFallbackPolling(tickets.refresh, tickets.hasLoaded);
  return tickets;
}
