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

/** A silent load shows no loading state and no errors. */
export type LoadDetail = (options?: { silent?: boolean }) => Promise<void>;

/** Loads a ticket with its messages and keeps it up to date. */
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
        // Ignore an answer that is older than the one on screen. A new reply would disappear.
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

/** Combines several changes of the ticket into one reload. A change without an id may concern any ticket. */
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
