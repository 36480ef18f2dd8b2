import { useLayoutEffect, useMemo, useState } from "react";
import type { ChannelStore } from "../data/channel-store";

const keyOf = (channelId: string) => `tarnivex.teams.messages.last-seen:${channelId}`;

function readLastSeenMessageId(channelId: string): string | null {
  try {
    return sessionStorage.getItem(keyOf(channelId));
  } catch {
    return null;
  }
}

function writeLastSeenMessageId(channelId: string, messageId: string | undefined): void {
  try {
    if (messageId) {
      sessionStorage.setItem(keyOf(channelId), messageId);
    }
  } catch {
    // Without this information, the channel opens without a divider.
  }
}

/** The position of the "New" divider. It is set when the channel is opened or its tab is shown again. */
export function useChannelUnreadTracking(store: ChannelStore) {
  const [firstUnreadMessageId, setFirstUnread] = useState<string | null>(null);

  const tracking = useMemo(() => {
    const { channelId } = store;
    let isMarked = false;
    const storeLast = () => writeLastSeenMessageId(channelId, store.confirmed().at(-1)?.id);
    function findFirstUnread() {
      const lastSeenId = readLastSeenMessageId(channelId);
      const index = store.confirmed().findIndex(({ id }) => id === lastSeenId);
      setFirstUnread(index < 0 ? null : (store.confirmed()[index + 1]?.id ?? null));
    }
    return {
      visit() {
        let isOn = true;
        isMarked = false;
        findFirstUnread();
        // Older messages may be cached, so wait for the first page, which includes the new ones.
        store.load().then(
          () => isOn && findFirstUnread(),
          () => {},
        );
        return () => {
          isOn = false;
          if (!isMarked) {
            storeLast();
          }
        };
      },

      persistLastSeen() {
        isMarked = false;
        storeLast();
        setFirstUnread(null);
      },

      /** Returns false if there is no stored message before this one. */
      markUnreadBefore(messageId: string): boolean {
        const before = store.confirmed()[store.confirmed().findIndex(({ id }) => id === messageId) - 1];
        if (before) {
          isMarked = true;
          writeLastSeenMessageId(channelId, before.id);
          setFirstUnread(messageId);
        }
        return before !== undefined;
      },
    };
  }, [store]);

  useLayoutEffect(() => tracking.visit(), [tracking]);
  return {
    firstUnreadMessageId,
    persistLastSeen: tracking.persistLastSeen,
    markUnreadBefore: tracking.markUnreadBefore,
  };
}
