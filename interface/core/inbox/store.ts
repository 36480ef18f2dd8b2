import { filterByBlockedAuthors, toBlockedUserIdSet } from "@shared/support/blocks";
import type { Notification } from "@shared/teams/notifications";
import { resolveErrorMessage } from "../../base/error-messages";
import { onNotificationsInvalidate } from "../../data/data-events";
import { createDeferredDeletes } from "../../data/deferred-deletes";
import { notificationMetadataString } from "../../data/notifications";
import { createResource } from "../../data/resource";
import { reuseUnchanged } from "../../data/reuse-unchanged";
import { OWN_BLOCKS, ownBlocks } from "../trust-safety/blocks";

export type Inbox = readonly Notification[];

export const INBOX_PAGE_SIZE = 30;
/** Enough to get behind what somebody sent before the user blocked them, without reading an endless inbox. */
const MAX_PAGES = 10;

/** The only key of both resources. */
export const OWN_INBOX = "inbox";

const OF_USER = { keyOf: (key: typeof OWN_INBOX) => key, changedBy: onNotificationsInvalidate };

/** Leaves out the notifications about what a blocked user has written. */
export const withoutBlockedAuthors = (list: Inbox, blockedUserIds: ReadonlySet<string>): Inbox =>
  filterByBlockedAuthors(list, ({ metadata }) => notificationMetadataString(metadata, "authorId"), blockedUserIds);

/**
 * The first page, and as many more as it takes to fill one without blocked users. Still includes what they have written
 * and notifications whose dismissal hasn't been sent.
 */
export const inboxList = createResource<typeof OWN_INBOX, Inbox>({
  ...OF_USER,
  initial: [],
  async read(_, held) {
    const blockedUserIds = toBlockedUserIdSet(ownBlocks.peek(OWN_BLOCKS) ?? []);
    let list: Inbox = [];
    let cursor: string | undefined;
    for (let page = 0; page < MAX_PAGES; page += 1) {
      const answer = await window.notifications.list({ limit: INBOX_PAGE_SIZE, ...(cursor && { cursor }) });
      list = [...list, ...answer.notifications];
      cursor = answer.nextCursor ?? undefined;
      if (!cursor || withoutBlockedAuthors(list, blockedUserIds).length >= INBOX_PAGE_SIZE) {
        break;
      }
    }
    return reuseUnchanged(list, held, ({ id }) => id);
  },
  resolveError: (failure) => resolveErrorMessage(failure, "Could not load inbox."),
});

/** Counts all pages. */
export const inboxUnreadCount = createResource<typeof OWN_INBOX, number>({
  ...OF_USER,
  initial: 0,
  read: async () => (await window.notifications.getUnreadCount()).count,
});

export const inboxDismissals = createDeferredDeletes();

export const countUnread = (notifications: Inbox): number => notifications.filter(({ readAt }) => !readAt).length;

interface InboxWrite<Answer> {
  turn?: string | undefined;
  send: () => Promise<Answer>;
  changeList: (list: Inbox, answer?: Answer) => Inbox;
  changeCount: (count: number) => number;
  /** If false, the change only appears when the service has answered. */
  showsAtOnce?: boolean;
}

/** Sends one request that changes both the list and the count. Neither is read again before the answer. */
export async function writeInbox<Answer>({ turn, send, changeList, changeCount, showsAtOnce }: InboxWrite<Answer>) {
  const recount = (count: number) => Math.max(0, changeCount(count));
  const answer = inboxList.write({
    turn,
    show: showsAtOnce ? (list) => changeList(list) : undefined,
    send,
    commit: (list, answered) => changeList(list, answered),
  });
  await inboxUnreadCount.write({ show: showsAtOnce ? recount : undefined, send: () => answer, commit: recount });
}
