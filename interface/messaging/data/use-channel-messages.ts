import { msg } from "@shared/i18n/msg";
import { useEffect, useInsertionEffect } from "react";
import { isSessionAuthError, resolveErrorMessage } from "../../base/error-messages";
import { createStateCell, useStateCell } from "../../base/state-cell";
import { ACTIVE_MESSAGE_POLL_MS, useStaleFallbackPolling } from "../../data/polling";
import { type ChannelStore, EMPTY_CHANNEL_VIEW } from "./channel-store";

const NO_CHANNEL = createStateCell(EMPTY_CHANNEL_VIEW);

/** Null if the session has expired, because the window shows that itself. */
export const wordFailure = (failure: unknown, fallback: string): string | null =>
  isSessionAuthError(failure) ? null : resolveErrorMessage(failure, fallback);

/** Shows the messages of a channel and keeps them up to date. */
export function useTeamChannelMessages(store: ChannelStore | null) {
  // Insertion effects keep running while a tab is hidden, so the messages are still there when it is shown again.
  useInsertionEffect(() => store?.hold(), [store]);
  useEffect(() => store?.watch(), [store]);
  useStaleFallbackPolling(() => document.hidden || store?.outdate(), store !== null, ACTIVE_MESSAGE_POLL_MS);
  const { failed, ...view } = useStateCell(store?.view ?? NO_CHANNEL);
  return {
    ...view,
    isLoading: store !== null && !view.hasLoaded && !failed,
    fetchError: failed && wordFailure(failed.failure, msg("Failed to load messages")),
  };
}
