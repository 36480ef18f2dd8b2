import type { SupportTicketMessage } from "@shared/support/tickets";
import { createBus } from "../base/bus";
import { registerClearableCache } from "../data/client-caches";
import { registerUnsavedWork } from "../data/pending-writes";

export interface ReplyDraft {
  body: string;
  files: readonly File[];
  submitting: boolean;
  /** The messages at the moment when a reply was sent and not answered. */
  unansweredAfter: readonly SupportTicketMessage[] | null;
}

const NO_DRAFT: ReplyDraft = { body: "", files: [], submitting: false, unansweredAfter: null };

/** Drafts by ticket. Kept outside the component, which is unmounted whenever another pane opens. */
const drafts = new Map<string, ReplyDraft>();
const changes = createBus();
export const subscribeReplyDrafts = changes.subscribe;
registerClearableCache(() => {
  drafts.clear();
  changes.notify();
});
registerUnsavedWork(() => [...drafts.keys()].some(hasUnsentReply));

export const readReplyDraft = (ticketId: string): ReplyDraft => drafts.get(ticketId) ?? NO_DRAFT;

export function hasUnsentReply(ticketId: string): boolean {
  const { body, files } = readReplyDraft(ticketId);
  return body.trim() !== "" || files.length > 0;
}

export function changeReplyDraft(ticketId: string, part: Partial<ReplyDraft>): void {
  drafts.set(ticketId, { ...readReplyDraft(ticketId), ...part });
  changes.notify();
}
