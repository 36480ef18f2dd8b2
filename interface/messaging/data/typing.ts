import { filterByBlockedAuthors } from "@shared/support/blocks";
import { useEffect, useState } from "react";
import { t } from "../../base/i18n";
import { useLatest } from "../../base/use-latest";
import { useTrustSafety } from "../../core/trust-safety/context";
import { onTypingDataChanged } from "../../data/data-events";
import type { ChannelStore } from "./channel-store";

const CHANNEL_TYPING_TTL_MS = 5000;
const SIGNAL_DEBOUNCE_MS = 300;

/** Tells other members of a channel that the user is typing. Errors are ignored. */
export function createTypingSignal({ teamId, channelId, isSameAccount }: ChannelStore) {
  let told = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  function tell(isTyping: boolean) {
    clearTimeout(timer);
    if (isTyping !== told && isSameAccount()) {
      told = isTyping;
      window.teams.signalChannelTyping(teamId, channelId, { isTyping }).catch(() => {});
    }
  }
  return {
    queue(isTyping: boolean) {
      clearTimeout(timer);
      timer = setTimeout(tell, SIGNAL_DEBOUNCE_MS, isTyping);
    },
    stop: () => tell(false),
  };
}

/** "Priya is typing", or null. */
export function useTypingLabel(
  channelId: string,
  currentUserId: string,
  memberNames: ReadonlyMap<string, string>,
): string | null {
  const { blockedUserIds } = useTrustSafety();
  const [typing, setTyping] = useState<readonly { userId: string; name: string }[]>([]);
  const latestNames = useLatest(memberNames);
  useEffect(() => {
    const typers = new Map<string, { name: string; expiry: ReturnType<typeof setTimeout> }>();
    const publish = () => setTyping(Array.from(typers, ([userId, { name }]) => ({ userId, name })));
    const remove = (userId: string) => typers.delete(userId) && publish();
    const stopListening = onTypingDataChanged((change) => {
      const userId = change?.userId;
      if (!userId || userId === currentUserId || change.channelId !== channelId) {
        return;
      }
      clearTimeout(typers.get(userId)?.expiry);
      if (change.isTyping) {
        const name = change.userName?.trim() || latestNames.current.get(userId)?.trim() || "Someone";
        typers.set(userId, { name, expiry: setTimeout(remove, CHANNEL_TYPING_TTL_MS, userId) });
        publish();
      } else {
        remove(userId);
      }
    });
    return () => {
      stopListening();
      for (const { expiry } of typers.values()) {
        clearTimeout(expiry);
      }
      setTyping([]);
    };
  }, [channelId, currentUserId, latestNames]);
  const visible = filterByBlockedAuthors(typing, ({ userId }) => userId, blockedUserIds);
  return formatTypingUsers(visible.map(({ name }) => name));
}

function formatTypingUsers(names: readonly string[]): string | null {
  const [first, second, third] = new Set(names);
  if (third) {
    return t("Several people are typing");
  }
  return second ? `${first} and ${second} are typing` : first ? `${first} is typing` : null;
}
