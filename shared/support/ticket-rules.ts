import { cutText } from "../common/cut-text";
import { isRecent } from "../common/is-recent";
import {
  SUPPORT_TICKET_BODY_MAX,
  SUPPORT_TICKET_BODY_MIN,
  SUPPORT_TICKET_SUBJECT_MAX,
  SUPPORT_TICKET_SUBJECT_MIN,
  type SupportTicketCategory,
  type SupportTicketDetail,
  type SupportTicketMessage,
  type SupportTicketStatus,
  type SupportTicketSummary,
} from "./tickets";

export const SUPPORT_TICKET_POLL_INTERVAL_MS = 90_000;
export const SUPPORT_TICKET_SYNC_DEBOUNCE_MS = 400;

/** Whether a reload in the background has found changes. Ignores new attachments. */
export function supportTicketDetailHasChanges(
  current: SupportTicketDetail | null | undefined,
  next: SupportTicketDetail,
): boolean {
  return (
    !current ||
    current.ticket.updatedAt !== next.ticket.updatedAt ||
    current.ticket.status !== next.ticket.status ||
    current.messages.length !== next.messages.length ||
    current.messages.some(({ id, body }, index) => {
      const other = next.messages[index];
      return other?.id !== id || other.body !== body;
    })
  );
}

/** Ignores changes of the order. */
export function supportTicketSummariesHaveChanges(
  current: readonly SupportTicketSummary[],
  next: readonly SupportTicketSummary[],
): boolean {
  const reloaded = new Map(next.map((ticket) => [ticket.id, ticket]));
  return (
    current.length !== next.length ||
    current.some(({ id, updatedAt, status, lastMessagePreview }) => {
      const other = reloaded.get(id);
      return (
        other?.updatedAt !== updatedAt || other.status !== status || other.lastMessagePreview !== lastMessagePreview
      );
    })
  );
}

/** Skips the poll if the data was recently loaded for another reason. */
export const shouldPollSupportTicketResource = (lastFetchAt: number, now = Date.now()): boolean =>
  !isRecent(lastFetchAt, SUPPORT_TICKET_POLL_INTERVAL_MS / 2, now);

/** The list of tickets reloads after every event. A conversation ignores events about other tickets. */
export const shouldHandleSupportTicketSync = (
  detail: { ticketId?: string | undefined } | null | undefined,
  viewTicketId: string | null | undefined,
): boolean => !viewTicketId || !detail?.ticketId || detail.ticketId === viewTicketId;

export const isSupportTicketClosed = (status: SupportTicketStatus): boolean => status === "closed";

export const getOpeningSupportTicketMessageId = (messages: readonly SupportTicketMessage[]): string | null =>
  messages.find(({ authorKind }) => authorKind === "user")?.id ?? null;

export function isUserDeletableSupportTicketMessage(
  messages: readonly SupportTicketMessage[],
  message: SupportTicketMessage,
  ticketStatus: SupportTicketStatus,
): boolean {
  const openingId = getOpeningSupportTicketMessageId(messages);
  return (
    !isSupportTicketClosed(ticketStatus) &&
    message.authorKind === "user" &&
    openingId !== null &&
    message.id !== openingId
  );
}

export const isSupportTicketSubjectLengthValid = (length: number): boolean =>
  length >= SUPPORT_TICKET_SUBJECT_MIN && length <= SUPPORT_TICKET_SUBJECT_MAX;

export const isSupportTicketBodyLengthValid = (length: number): boolean =>
  length >= SUPPORT_TICKET_BODY_MIN && length <= SUPPORT_TICKET_BODY_MAX;

/** The log is attached if the user has ticked the box, for all topics. */
export const shouldOfferSupportTicketLogAttachment = (_category: SupportTicketCategory, includeLog: boolean): boolean =>
  includeLog;

/** Returns undefined for empty texts, so that callers can use `??`. */
export const truncateSupportTicketContextString = (
  value: string | null | undefined,
  maxLength: number,
): string | undefined => cutText(value?.trim() ?? "", maxLength) || undefined;

export const SUPPORT_TICKET_CATEGORY_LABELS: Readonly<Record<SupportTicketCategory, string>> = {
  billing: "Billing",
  account: "Account",
  teams: "Teams",
  bugs: "Bug report",
  feature_request: "Feature request",
  other: "Other",
};

const STATUS_LABELS: Readonly<Record<SupportTicketStatus, string>> = {
  open: "Open",
  awaiting_staff: "Waiting for support",
  awaiting_user: "Reply from support",
  escalated: "Escalated",
  closed: "Closed",
};

export const formatSupportTicketStatusLabel = (status: SupportTicketStatus): string => STATUS_LABELS[status];

export const formatSupportTicketMinimumHint = (min: number): string => `At least ${min} characters`;
export const formatSupportTicketCharacterCount = (length: number, max: number): string => `${length} / ${max}`;
