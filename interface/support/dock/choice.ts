import { parseJson } from "@shared/common/parse-json";
import { fieldsOf } from "@shared/common/read-field";
import { isSupportTicketClosed } from "@shared/support/ticket-rules";
import type { SupportTicketSummary } from "@shared/support/tickets";
import { readStoredText, writeStoredText } from "../../base/stored-text";

/** Shared by all users of this device. */
export const SUPPORT_HOME_DISMISSALS_KEY = "tarnivex.support.homePanelDismissals";

/** For each hidden ticket: the time of its last activity when it was hidden. */
type HomeSupportDismissals = Readonly<Record<string, string>>;

export function parseHomeSupportDismissals(raw: string | null): HomeSupportDismissals {
  const stored = parseJson(raw);
  const entries = Array.isArray(stored) ? [] : Object.entries(fieldsOf(stored));
  return Object.fromEntries(
    entries.filter((entry): entry is [string, string] =>
      entry.every((part) => typeof part === "string" && part !== ""),
    ),
  );
}

export const readHomeSupportDismissals = () => parseHomeSupportDismissals(readStoredText(SUPPORT_HOME_DISMISSALS_KEY));

export const writeHomeSupportDismissals = (dismissals: HomeSupportDismissals): void =>
  writeStoredText(SUPPORT_HOME_DISMISSALS_KEY, JSON.stringify(dismissals));

const toMs = (instant: string): number => Date.parse(instant) || 0;

const supportTicketActivityAt = (ticket: SupportTicketSummary): string => ticket.lastMessageAt ?? ticket.updatedAt;

const openSupportTicketsByRecency = (tickets: readonly SupportTicketSummary[]) =>
  tickets
    .filter(({ status }) => !isSupportTicketClosed(status))
    .sort((one, other) => toMs(other.updatedAt) - toMs(one.updatedAt));

const hasNewSupportReplySince = (ticket: SupportTicketSummary, seenActivityAt: string): boolean =>
  ticket.status === "awaiting_user" && toMs(supportTicketActivityAt(ticket)) > toMs(seenActivityAt);

function isHomeSupportTicketDismissed(ticket: SupportTicketSummary, dismissals: HomeSupportDismissals): boolean {
  const seen = dismissals[ticket.id];
  return seen !== undefined && !hasNewSupportReplySince(ticket, seen);
}

/**
 * Selects the open ticket with the latest activity, and whether its pane opens automatically. The ticket `typedIn` stays,
 * even if it was closed, because its unsent reply would disappear with it.
 */
export function resolveHomeSupportTicket(
  tickets: readonly SupportTicketSummary[],
  dismissals: HomeSupportDismissals,
  typedIn: string | null = null,
) {
  const byRecency = openSupportTicketsByRecency(tickets);
  const ticket = tickets.find(({ id }) => id === typedIn) ?? byRecency[0] ?? null;
  const others = byRecency.filter((other) => other !== ticket);
  return {
    ticket,
    otherOpenCount: others.length,
    awaitingUser: ticket?.status === "awaiting_user",
    autoShow: ticket !== null && !isHomeSupportTicketDismissed(ticket, dismissals),
  };
}

/** Hides a ticket, and removes entries for tickets that no longer exist. */
export const dismissHomeSupportTicket = (
  dismissals: HomeSupportDismissals,
  ticket: SupportTicketSummary,
  knownTicketIds: readonly string[],
): HomeSupportDismissals => ({
  ...Object.fromEntries(Object.entries(dismissals).filter(([id]) => knownTicketIds.includes(id))),
  [ticket.id]: supportTicketActivityAt(ticket),
});
