import type { SupportTicketSummary } from "@shared/support/tickets";
import { createContext, type ReactNode, use, useMemo, useState, useSyncExternalStore } from "react";
import { useLocation } from "react-router";
import { isSupportDockHiddenOnRoute } from "../../app/support-links";
import { useStaleFallbackPolling } from "../../data/polling";
import { useRightEdgeClaimed } from "../../kit/floating/right-edge";
import { useMyTickets } from "../my-tickets";
import { hasUnsentReply, subscribeReplyDrafts } from "../reply-drafts";
import {
  dismissHomeSupportTicket,
  readHomeSupportDismissals,
  resolveHomeSupportTicket,
  writeHomeSupportDismissals,
} from "./choice";

interface SupportTicketDockValue {
  ticket: SupportTicketSummary | null;
  otherOpenCount: number;
  /** True if support has replied. */
  awaitingUser: boolean;
  open: boolean;
  /** Whether the window bar shows a button for opening the pane. */
  showButton: boolean;
  dismiss: () => void;
  reopen: () => void;
  refresh: () => void;
}

export const SupportTicketDockContext = createContext<SupportTicketDockValue | null>(null);

export const useSupportTicketDock = (): SupportTicketDockValue | null => use(SupportTicketDockContext);

export function SupportTicketDockProvider({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation();
  const yielded = useRightEdgeClaimed() || isSupportDockHiddenOnRoute(pathname, search);
  const { data: tickets, hasLoaded, refresh } = useMyTickets();
  useStaleFallbackPolling(refresh, hasLoaded);
  const [dismissals, setDismissals] = useState(readHomeSupportDismissals);
  const [manualOpenId, setManualOpenId] = useState<string | null>(null);
  const typedIn = useSyncExternalStore(subscribeReplyDrafts, () =>
    manualOpenId && hasUnsentReply(manualOpenId) ? manualOpenId : null,
  );
  const choice = useMemo(() => resolveHomeSupportTicket(tickets, dismissals, typedIn), [tickets, dismissals, typedIn]);
  // Keep the pane open after it has opened by itself. Otherwise it would close as soon as the user has answered.
  if (choice.ticket && choice.autoShow && manualOpenId !== choice.ticket.id) {
    setManualOpenId(choice.ticket.id);
  }

  const value = useMemo(() => {
    const { ticket, autoShow, ...rest } = choice;
    const hasPlace = ticket !== null && !yielded;
    const open = hasPlace && (autoShow || ticket.id === manualOpenId);
    return {
      ...rest,
      ticket,
      open,
      showButton: hasPlace && !open,
      dismiss() {
        if (ticket) {
          const knownIds = tickets.map(({ id }) => id);
          const next = dismissHomeSupportTicket(dismissals, ticket, knownIds);
          writeHomeSupportDismissals(next);
          setDismissals(next);
          setManualOpenId(null);
        }
      },
      reopen: () => setManualOpenId(ticket?.id ?? null),
      refresh: () => void refresh({ force: true }),
    };
  }, [choice, tickets, dismissals, manualOpenId, yielded, refresh]);

  return <SupportTicketDockContext value={value}>{children}</SupportTicketDockContext>;
}
