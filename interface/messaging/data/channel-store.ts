import type { ChannelMessage } from "@shared/teams/channel-messages";
import { createStateCell } from "../../base/state-cell";
import { registerClearableCache, registerTeamCache } from "../../data/client-caches";
import { onMessagesDataChanged } from "../../data/data-events";
import { registerUnsavedWork } from "../../data/pending-writes";
import { subscribeEventsMissed, subscribeSessionRecovery } from "../../data/session-buses";
import { CACHE_MAX_AGE_MS } from "../../data/stale-cache";
import { watchAccount } from "../../data/write-queue";
import { createChannelHistory } from "./channel-history";
import { createChannelRefresh } from "./channel-refresh";
import { releaseLocalPreviews } from "./local-previews";
import { keepListIfSame, type MessageList } from "./message-list";
import { isStoredCopy, isWorthKeeping, layUnsentOver, type Unsent } from "./unsent";

export interface ChannelView {
  /** What is confirmed, with unsent messages and unanswered changes laid over it. */
  messages: MessageList;
  hasLoaded: boolean;
  hasOlderMessages: boolean;
  isLoadingOlder: boolean;
  failed: { failure: unknown } | null;
}

export const EMPTY_CHANNEL_VIEW: ChannelView = {
  messages: [],
  hasLoaded: false,
  hasOlderMessages: false,
  isLoadingOlder: false,
  failed: null,
};

export type ChannelStore = ReturnType<typeof createChannelStore>;

const stores = new Map<string, ChannelStore>();

/** The one store of a channel's messages. It belongs to the account that is signed in now, and ends with it. */
export function channelStore(teamId: string, channelId: string): ChannelStore {
  const key = `${teamId}:${channelId}`;
  const store = stores.get(key) ?? createChannelStore(teamId, channelId);
  stores.set(key, store);
  return store;
}

function forgetStores(isGone: (store: ChannelStore) => boolean) {
  for (const [key, store] of [...stores].filter(([, store]) => isGone(store))) {
    stores.delete(key);
    store.end();
  }
}

registerClearableCache(() => forgetStores(() => true));
registerTeamCache((teamId) => forgetStores((store) => store.teamId === teamId));
registerUnsavedWork(() => [...stores.values()].some((store) => store.unsent().some(isWorthKeeping)));

interface ShownChange {
  messageId: string;
  apply: (message: ChannelMessage) => ChannelMessage;
}

function createChannelStore(teamId: string, channelId: string) {
  const history = createChannelHistory(teamId, channelId);
  const { cell: refreshCell, ...refresh } = createChannelRefresh(history.readRecent);
  const view = createStateCell(EMPTY_CHANNEL_VIEW);
  /** The "pending-" ids under which stored messages were first shown. */
  const firstIds = new Map<string, string>();
  const shownChanges = new Set<ShownChange>();
  let unsent: readonly Unsent[] = [];
  let holders = 0;
  let expiry: ReturnType<typeof setTimeout> | undefined;

  /** A page may bring a message before the answer to its sending, or in place of it. */
  function matchStoredCopies(confirmed: MessageList) {
    for (const entry of unsent.filter(({ storedId, isWaiting }) => !storedId && !isWaiting).reverse()) {
      const copy = confirmed.findLast((stored) => !firstIds.has(stored.id) && isStoredCopy(stored, entry));
      if (copy) {
        firstIds.set(copy.id, entry.message.id);
        const hasFailed = entry.message.deliveryStatus === "failed";
        replaceUnsent(entry.message.id, hasFailed ? null : { ...entry, storedId: copy.id });
        releaseLocalPreviews(hasFailed ? entry.message.attachments : []);
      }
    }
  }

  function replaceUnsent(pendingId: string, next: Unsent | null) {
    const index = unsent.findIndex(({ message }) => message.id === pendingId);
    unsent = unsent.toSpliced(index < 0 ? unsent.length : index, 1, ...(next ? [next] : []));
  }

  function publish() {
    const { confirmed, ...flags } = history.cell.get();
    matchStoredCopies(confirmed);
    let changed = confirmed;
    for (const { messageId, apply } of shownChanges) {
      changed = changed.map((message) => (message.id === messageId ? apply(message) : message));
    }
    const messages = keepListIfSame(view.get().messages, layUnsentOver(changed, unsent));
    view.set({ ...flags, ...refreshCell.get(), messages });
  }
  history.cell.subscribe(publish);
  refreshCell.subscribe(publish);
  const listeners = [
    onMessagesDataChanged((change) => (!change || change.channelId === channelId) && refresh.outdate()),
    subscribeSessionRecovery(refresh.catchUp),
    subscribeEventsMissed(() => {
      refresh.outdate();
      refresh.catchUp();
    }),
  ];

  /** Keeps the list until the returned function is called, and ten minutes more. */
  function hold(): () => void {
    holders += 1;
    clearTimeout(expiry);
    return () => {
      holders -= 1;
      if (holders === 0) {
        expiry = setTimeout(history.forget, CACHE_MAX_AGE_MS);
      }
    };
  }

  return {
    teamId,
    channelId,
    isSameAccount: watchAccount(),
    view,
    ...refresh,
    hold,
    loadOlder: history.loadOlder,
    commit: history.commit,
    insert: history.insert,
    confirmed: () => history.cell.get().confirmed,
    unsent: () => unsent,

    /** Stays the same from pending to confirmed. */
    rowKeyOf: (messageId: string): string => firstIds.get(messageId) ?? messageId,

    /** Null takes the entry away. One with a `storedId` shows as that message. */
    setUnsent(pendingId: string, next: Unsent | null) {
      if (next?.storedId) {
        // The service's answer holds over what a page suggested.
        firstIds.delete(unsent.find(({ message }) => message.id === pendingId)?.storedId ?? "");
        firstIds.set(next.storedId, pendingId);
      }
      replaceUnsent(pendingId, next);
      publish();
    },

    markCopied(pendingId: string) {
      unsent = unsent.map((entry) => (entry.message.id === pendingId ? { ...entry, isCopied: true } : entry));
    },

    /** Lays a change over a message until the returned function is called. */
    show(messageId: string, apply: ShownChange["apply"]): () => void {
      const change = { messageId, apply };
      shownChanges.add(change);
      publish();
      return () => {
        shownChanges.delete(change);
        publish();
      };
    },

    end() {
      for (const stopListening of listeners) {
        stopListening();
      }
      clearTimeout(expiry);
      releaseLocalPreviews(unsent.flatMap(({ message }) => message.attachments));
      unsent = [];
      history.forget();
      publish();
    },
  };
}
