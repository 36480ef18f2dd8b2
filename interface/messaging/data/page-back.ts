import type { ChannelStore } from "./channel-store";
import type { MessageList } from "./message-list";

interface PageBackOptions {
  /** The newest page counts as one. */
  maxPages?: number;
  signal?: AbortSignal;
}

/**
 * Loads older pages until `pick` finds something in the list. Undefined when the history or the pages run out, or
 * after an abort. Rejects at the first page that fails.
 */
export async function pageBackTo<Found>(
  store: ChannelStore,
  pick: (messages: MessageList) => Found | undefined,
  { maxPages = Number.POSITIVE_INFINITY, signal }: PageBackOptions = {},
): Promise<Found | undefined> {
  const release = store.hold();
  try {
    for (let pages = 0; !signal?.aborted; pages += 1) {
      const found = pick(store.confirmed());
      if (found !== undefined || pages >= maxPages || (pages > 0 && !store.view.get().hasOlderMessages)) {
        return found;
      }
      await (pages === 0 ? store.load() : store.loadOlder());
    }
  } finally {
    release();
  }
}
