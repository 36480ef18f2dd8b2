import { parseJson } from "@shared/common/parse-json";
import { isSupportTicketClosed } from "@shared/support/ticket-rules";
import type { SupportTicketSummary } from "@shared/support/tickets";
import { useState } from "react";
import { readStoredText, writeStoredText } from "../../base/stored-text";

const SUPPORT_HIDDEN_TICKET_IDS_KEY = "tarnivex.support.hiddenTicketIds";

function readHiddenSupportTicketIds(): readonly string[] {
  const stored = parseJson(readStoredText(SUPPORT_HIDDEN_TICKET_IDS_KEY));
  return Array.isArray(stored) ? stored.filter((id) => typeof id === "string" && id !== "") : [];
}

export type HiddenTickets = ReturnType<typeof useHiddenTickets>;

/** Tickets that the user has hidden on this device. They appear again if they are reopened. */
export function useHiddenTickets() {
  const [ids, setIds] = useState(readHiddenSupportTicketIds);
  const [showHidden, setShowHidden] = useState(false);
  function store(next: readonly string[]) {
    setIds(next);
    writeStoredText(SUPPORT_HIDDEN_TICKET_IDS_KEY, JSON.stringify(next));
  }
  return {
    ids,
    showHidden,
    toggleShowHidden: () => setShowHidden(!showHidden),
    isHidden: ({ id, status }: SupportTicketSummary) => ids.includes(id) && isSupportTicketClosed(status),
    hide: (ticketId: string) => store([...new Set([...ids, ticketId])]),
    unhide: (ticketId: string) => store(ids.filter((id) => id !== ticketId)),
  };
}
