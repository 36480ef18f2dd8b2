import { useEffect, useMemo } from "react";
import { teamOperations } from "../../core/teams/data/operations";
import type { ChannelStore } from "../data/channel-store";
import type { ScrollState } from "../timeline/scroll-state";

const READ_MARK_DEBOUNCE_MS = 800;

/**
 * Tells the service which messages the user has read. Does nothing while the window or the tab is hidden. Returns a
 * function that does it at once.
 */
export function useMessageReadReceipts(store: ChannelStore, scroll: ScrollState, enabled: boolean): () => void {
  const marks = useMemo(() => createReadMarks(store, scroll), [store, scroll]);
  useEffect(() => (enabled ? marks.follow() : undefined), [marks, enabled]);
  return marks.markLatestRead;
}

function createReadMarks(store: ChannelStore, scroll: ScrollState) {
  const { teamId, channelId } = store;
  const { patchChannels } = teamOperations(teamId);
  /** The latest message that was marked as read, or is being marked. */
  let markedId: string | undefined;
  const findLatestId = () => store.confirmed().at(-1)?.id;

  function markLatestRead() {
    const messageId = findLatestId();
    const isSeen = scroll.cell.get().atBottom && document.visibilityState === "visible";
    if (!messageId || messageId === markedId || !isSeen || !store.isSameAccount()) {
      return;
    }
    markedId = messageId;
    window.teams.markChannelMessageRead(teamId, channelId, messageId).then(
      () =>
        patchChannels((channels) =>
          channels.some(({ id, unreadCount }) => id === channelId && unreadCount > 0)
            ? channels.map((channel) => (channel.id === channelId ? { ...channel, unreadCount: 0 } : channel))
            : channels,
        ),
      () => {
        markedId = markedId === messageId ? undefined : markedId;
      },
    );
  }

  function follow() {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let latestId = findLatestId();
    function wait() {
      clearTimeout(timer);
      latestId = findLatestId();
      timer = setTimeout(markLatestRead, READ_MARK_DEBOUNCE_MS);
    }
    wait();
    const stopListening = store.view.subscribe(() => findLatestId() !== latestId && wait());
    document.addEventListener("visibilitychange", wait);
    return () => {
      clearTimeout(timer);
      stopListening();
      document.removeEventListener("visibilitychange", wait);
    };
  }

  return { markLatestRead, follow };
}
