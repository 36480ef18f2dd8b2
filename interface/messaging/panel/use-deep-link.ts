import { msg } from "@shared/i18n/msg";
import { useEffect, useRef, useState } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import type { ChannelStore } from "../data/channel-store";
import { pageBackTo } from "../data/page-back";
import { wordFailure } from "../data/use-channel-messages";

/** Loads older pages until the message in the address is found, and scrolls to it. Returns an error if that fails. */
export function useTeamMessageDeepLink(
  store: ChannelStore,
  onFocusMessage: (messageId: string) => void,
): string | null {
  const messageId = useSearchParams()[0].get("message");
  const writeAddress = useAddressWriter();
  const resolvedId = useRef<string | null>(null);
  const [error, setError] = useState<string | null>(null);

  useEffect(() => {
    if (!messageId || messageId === resolvedId.current) {
      return;
    }
    const search = new AbortController();
    const { signal } = search;
    // Load the newest page first, because it may replace the cached list.
    store
      .load()
      .then(() => pageBackTo(store, (messages) => messages.find(({ id }) => id === messageId), { signal }))
      .then(
        (found) => {
          if (found && !signal.aborted) {
            resolvedId.current = messageId;
            onFocusMessage(messageId);
            writeAddress(({ params }) => withParams(params, { message: null }));
          }
        },
        (failure) => signal.aborted || setError(wordFailure(failure, msg("Failed to load messages"))),
      );
    return () => {
      search.abort();
      setError(null);
    };
  }, [store, messageId, onFocusMessage, writeAddress]);

  return error;
}
