import type { ChannelMessage } from "@shared/teams/channel-messages";
import { isSessionAuthError } from "../../base/error-messages";
import { isRateLimitError, noteRateLimitedFromError } from "../../base/rate-limit";
import { createStateCell } from "../../base/state-cell";
import { retryLater } from "../../data/retry-later";
import { refuseInOtherAccount, watchAccount } from "../../data/write-queue";
import {
  insertChannelMessage,
  keepListIfSame,
  MESSAGE_OLDER_PAGE_SIZE,
  MESSAGE_RECENT_PAGE_SIZE,
  type MessageList,
  messagesBefore,
  sortChannelMessages,
  takePage,
  timeOf,
} from "./message-list";
import { mergeReplyOverlaysIntoMessages } from "./reply-overlays";

/** Must be safe to apply twice: a page may have brought the change already. */
type ListChange = (messages: MessageList) => MessageList;

export interface History {
  /** Without a gap, up to the newest page. */
  confirmed: MessageList;
  hasLoaded: boolean;
  hasOlderMessages: boolean;
  isLoadingOlder: boolean;
}

const NOTHING: History = { confirmed: [], hasLoaded: false, hasOlderMessages: false, isLoadingOlder: false };

/** What the service has confirmed of one channel: its pages, and the answers to writes. */
export function createChannelHistory(teamId: string, channelId: string) {
  const isSameAccount = watchAccount();
  const cell = createStateCell(NOTHING);
  /** For each page under way, the writes confirmed since it was asked for. */
  const replays = new Set<ListChange[]>();
  /** A message that only a write has put into the list says nothing about what lies before it. */
  let lastPageIds: ReadonlySet<string> = new Set();
  /** Counts the times that the list began anew. */
  let generation = 0;
  /** The oldest message that the service listed, where that is a deleted one. */
  let deletedCursor: string | undefined;
  let olderLoad: Promise<void> | undefined;

  async function readPage(
    query: { limit: number; before?: string },
    take: (page: MessageList) => Partial<History> & Pick<History, "confirmed">,
  ) {
    refuseInOtherAccount(isSameAccount);
    const since: ListChange[] = [];
    replays.add(since);
    try {
      const { messages } = await window.teams.listChannelMessages(teamId, channelId, query);
      refuseInOtherAccount(isSameAccount);
      const taken = take(sortChannelMessages(mergeReplyOverlaysIntoMessages(messages, channelId)));
      const confirmed = since.reduce((list, change) => change(list), taken.confirmed);
      cell.set({ ...taken, confirmed: keepListIfSame(cell.get().confirmed, confirmed) });
    } catch (failure) {
      noteRateLimitedFromError(failure);
      throw failure;
    } finally {
      replays.delete(since);
    }
  }

  function beginAt([oldest]: MessageList) {
    deletedCursor = oldest?.deletedAt ? oldest.id : undefined;
  }

  function takeRecent(page: MessageList) {
    const { confirmed } = cell.get();
    const isFull = page.length >= MESSAGE_RECENT_PAGE_SIZE;
    const joinsList = isFull && page.some(({ id }) => lastPageIds.has(id));
    lastPageIds = new Set(page.map(({ id }) => id));
    const taken = takePage(confirmed, page);
    if (joinsList) {
      return { confirmed: [...messagesBefore(confirmed, page), ...taken] };
    }
    generation += 1;
    beginAt(page);
    return { confirmed: taken, hasLoaded: true, hasOlderMessages: isFull };
  }

  async function readOlder(before: string) {
    const askedIn = generation;
    cell.set({ isLoadingOlder: true });
    try {
      await readPage({ limit: MESSAGE_OLDER_PAGE_SIZE, before }, (page) => {
        const { confirmed } = cell.get();
        if (askedIn !== generation) {
          return { confirmed };
        }
        beginAt(page);
        const held = new Set(confirmed.map(({ id }) => id));
        const older = page.filter(({ id, deletedAt }) => !deletedAt && !held.has(id));
        return { confirmed: [...older, ...confirmed], hasOlderMessages: page.length >= MESSAGE_OLDER_PAGE_SIZE };
      });
    } finally {
      olderLoad = undefined;
      cell.set({ isLoadingOlder: false });
    }
  }

  function commit(change: ListChange) {
    for (const since of replays) {
      since.push(change);
    }
    cell.set({ confirmed: change(cell.get().confirmed) });
  }

  return {
    cell,
    commit,

    /** One from before the loaded history comes with its page: at the top of the list it would hide a gap. */
    insert: (message: ChannelMessage) =>
      commit((list) =>
        cell.get().hasOlderMessages && list[0] && timeOf(message) < timeOf(list[0])
          ? list
          : insertChannelMessage(list, message),
      ),

    readRecent: () =>
      readPage({ limit: MESSAGE_RECENT_PAGE_SIZE }, takeRecent).catch((failure: unknown) => {
        // The end of a back-off and a new sign-in announce themselves.
        if (!isRateLimitError(failure) && !isSessionAuthError(failure)) {
          retryLater();
        }
        throw failure;
      }),

    /** Joins the page that is under way. Rejects when it fails. */
    async loadOlder(): Promise<void> {
      const { confirmed, hasOlderMessages } = cell.get();
      const before = deletedCursor ?? confirmed[0]?.id;
      if (!before) {
        cell.set({ hasOlderMessages: false });
      } else if (hasOlderMessages) {
        olderLoad ??= readOlder(before);
        await olderLoad;
      }
    },

    forget() {
      generation += 1;
      lastPageIds = new Set();
      deletedCursor = undefined;
      cell.set(NOTHING);
    },
  };
}
