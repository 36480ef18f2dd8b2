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

interface LoadOptions {
  /** Shows no loading state and no errors. */
  silent?: boolean;
  /** For reloads that nobody asked for. New attachments don't count as a change. */
  onlyIfChanged?: boolean;
}

export type LoadDetail = (options?: LoadOptions) => Promise<void>;

/** Loads a ticket with its messages and keeps it up to date. */
export function useSupportTicketDetail(ticketId: string) {
  const [detail, setDetail] = useState<SupportTicketDetail | null>(null);
  const [loading, setLoading] = useState(true);
  const [error, setError] = useState<string | null>(null);
  const lastFetchAt = useRef(0);
  const loads = useRef<{ started: number; shown: number; answer: SupportTicketDetail | null }>({
    started: 0,
    shown: 0,
    answer: null,
  });

  const loadDetail = useCallback<LoadDetail>(
    async ({ silent = false, onlyIfChanged = false } = {}) => {
      const load = ++loads.current.started;
      if (!silent) {
        setLoading(true);
        setError(null);
      }
      try {
        const answer = await window.support.getTicket(ticketId);
        lastFetchAt.current = Date.now();
        const isNews = !onlyIfChanged || supportTicketDetailHasChanges(loads.current.answer, answer);
        // Ignore an answer that is older than the one on screen. A new reply would disappear.
        if (isNews && load > loads.current.shown) {
          loads.current = { ...loads.current, shown: load, answer };
          setDetail(answer);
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

  const renew = () => loadDetail({ silent: true, onlyIfChanged: true });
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
