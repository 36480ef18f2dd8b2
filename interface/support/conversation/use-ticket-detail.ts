import {
  SUPPORT_TICKET_POLL_INTERVAL_MS,
  SUPPORT_TICKET_SYNC_DEBOUNCE_MS,
  shouldHandleSupportTicketSync,
  shouldPollSupportTicketResource,
  supportTicketDetailHasChanges,
} from "@shared/support/ticket-rules";
import type { SupportTicketDetail } from "@shared/support/tickets";
import { useCallback, useEffect, useEffectEvent, useRef, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { onSupportTicketsDataChanged } from "../../data/data-events";
import { useStaleFallbackPolling } from "../../data/polling";
import { useSessionRecoveryRefresh } from "../../data/use-session-recovery-refresh";

/** A silent load changes nothing on screen unless it brings news. */
export type LoadDetail = (options?: { silent?: boolean }) => Promise<void>;

/** One ticket with its messages, kept current. */
export function useSupportTicketDetail(ticketId: string) {
  const [detail, setDetail] = useState<SupportTicketDetail | null>(null);
  const [loading, setLoading] = useState(true);
  const [error, setError] = useState<string | null>(null);
  const lastFetchAt = useRef(0);
  const loads = useRef({ started: 0, shown: 0 });

  const loadDetail = useCallback<LoadDetail>(
    async ({ silent = false } = {}) => {
      const load = ++loads.current.started;
      if (!silent) {
        setLoading(true);
        setError(null);
      }
      try {
        const answer = await window.support.getTicket(ticketId);
        lastFetchAt.current = Date.now();
        // An answer that was overtaken would take a reply out of the thread again.
        if (load > loads.current.shown) {
          loads.current.shown = load;
          setDetail((shown) => (supportTicketDetailHasChanges(shown, answer) ? answer : shown));
        }
      } catch (failure) {
        if (!silent) {
          setError(resolveErrorMessage(failure, "Could not load this ticket. Try again."));
        }
      }
      if (!silent) {
        setLoading(false);
      }
    },
    [ticketId],
  );

  useEffect(() => void loadDetail(), [loadDetail]);

  const renew = () => loadDetail({ silent: true });
  useSupportTicketSyncRefresh(ticketId, renew, error === null);
  useStaleFallbackPolling(
    () => shouldPollSupportTicketResource(lastFetchAt.current) && renew(),
    !loading && error === null,
    SUPPORT_TICKET_POLL_INTERVAL_MS,
  );
  useSessionRecoveryRefresh(loadDetail, error !== null);

  return { detail, loading, error, loadDetail };
}

/** A burst of changes to the ticket, or to any without an id, ends in one refresh. */
export function useSupportTicketSyncRefresh(
  viewTicketId: string | null,
  refresh: () => unknown,
  enabled: boolean,
): void {
  const refreshNow = useEffectEvent(refresh);
  useEffect(() => {
    if (!enabled) {
      return;
    }
    let timer: ReturnType<typeof setTimeout> | undefined;
    const end = onSupportTicketsDataChanged((change) => {
      if (shouldHandleSupportTicketSync(change, viewTicketId)) {
        clearTimeout(timer);
        timer = setTimeout(() => refreshNow(), SUPPORT_TICKET_SYNC_DEBOUNCE_MS);
      }
    });
    return () => {
      end();
      clearTimeout(timer);
    };
  }, [viewTicketId, enabled]);
}
