import { isDeviceOnline } from "@shared/errors/connectivity";
import { useEffect } from "react";
import { useLatest } from "../base/use-latest";
import { isDataFetchPaused } from "./fetch-pause";
import { useSync } from "./sync-provider";
import { readSyncConnected } from "./sync-status";

/** How often ordinary screens ask the service while the event stream is down. */
export const SYNC_FALLBACK_POLL_MS = 90_000;
/** How often messages are asked for while a conversation is open. */
export const ACTIVE_MESSAGE_POLL_MS = 8000;
export const DEFAULT_DOCUMENT_POLL_MS = 5000;

/** Calls back at every interval, but never while the previous call is still running. */
export function useDocumentPolling(
  callback: () => unknown,
  intervalMs = DEFAULT_DOCUMENT_POLL_MS,
  enabled = true,
): void {
  const latest = useLatest(callback);
  useEffect(() => {
    if (!enabled) {
      return;
    }
    let running = false;
    const ticker = setInterval(async () => {
      if (running) {
        return;
      }
      running = true;
      try {
        await latest.current();
      } finally {
        running = false;
      }
    }, intervalMs);
    return () => clearInterval(ticker);
  }, [latest, intervalMs, enabled]);
}

/**
 * Whether a poll can be skipped: the event stream works, or requests are pointless. Callers that know the stream's
 * state pass it.
 */
export async function shouldSkipSyncFallbackPoll(syncConnected?: boolean): Promise<boolean> {
  if (isDataFetchPaused() || isDeviceOnline() === false) {
    return true;
  }
  return syncConnected ?? (await readSyncConnected())?.connected ?? false;
}

/** Polls only while the event stream is down. */
export function useStaleFallbackPolling(
  callback: () => unknown,
  enabled = true,
  intervalMs = SYNC_FALLBACK_POLL_MS,
): void {
  const { connected } = useSync();
  useDocumentPolling(
    async () => {
      if (!(await shouldSkipSyncFallbackPoll(connected))) {
        await callback();
      }
    },
    intervalMs,
    enabled,
  );
}
