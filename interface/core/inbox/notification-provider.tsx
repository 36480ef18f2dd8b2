import type { Notification } from "@shared/teams/notifications";
import { type ReactNode, useCallback, useEffect, useEffectEvent, useMemo, useRef } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { provided } from "../../base/provided";
import {
  fetchInboxList,
  fetchUnreadCount,
  getCachedUnreadCount,
  INBOX_LIST_CACHE_KEY,
  inboxListCache,
  onNotificationsInvalidate,
  UNREAD_COUNT_CACHE_KEY,
  unreadCountCache,
} from "../../data/notification-cache";
import { useStaleFallbackPolling } from "../../data/polling";
import { useSync } from "../../data/sync-provider";
import { useStaleResource } from "../../data/use-stale-resource";
import { applyInboxListSideEffects } from "./arrival-effects";
import { useNotificationInboxMutations } from "./use-inbox-mutations";

interface Notifications extends ReturnType<typeof useNotificationInboxMutations> {
  /** The first page. */
  notifications: readonly Notification[];
  /** Of all, also those beyond that page. */
  unreadCount: number;
  isLoading: boolean;
  error: string | null;
  refresh: (options?: { force?: boolean }) => Promise<void>;
}

export const [NotificationsContext, useNotifications] = provided<Notifications>(
  "useNotifications",
  "NotificationProvider",
);

const NO_NOTIFICATIONS: readonly Notification[] = [];
const KEPT_CURRENT = { invalidateOn: onNotificationsInvalidate, invalidationMode: "force" } as const;

export function NotificationProvider({ children }: { children: ReactNode }) {
  const { status } = useSync();
  const list = useStaleResource({
    ...KEPT_CURRENT,
    cache: inboxListCache,
    key: INBOX_LIST_CACHE_KEY,
    initial: NO_NOTIFICATIONS,
    fetcher: fetchInboxList,
    resolveError: (failure) => resolveErrorMessage(failure, "Could not load inbox."),
  });
  const count = useStaleResource({
    ...KEPT_CURRENT,
    cache: unreadCountCache,
    key: UNREAD_COUNT_CACHE_KEY,
    initial: 0,
    fetcher: fetchUnreadCount,
  });
  const mutations = useNotificationInboxMutations(list, count);
  const { data: notifications, isLoading, refresh: refreshList } = list;
  const { data: unreadCount, refresh: refreshCount } = count;
  const error = list.isUnavailable ? list.error : null;

  const refresh = useCallback<Notifications["refresh"]>(
    async (options) => void (await Promise.all([refreshCount(options), refreshList(options)])),
    [refreshCount, refreshList],
  );

  useStaleFallbackPolling(refreshCount);

  // Events may have been missed on either side of such a change.
  const loadedIn = useRef(status);
  useEffect(() => {
    if (loadedIn.current !== status) {
      loadedIn.current = status;
      void refresh({ force: true });
    }
  }, [status, refresh]);

  const lookForNews = useEffectEvent(async () => {
    const before = getCachedUnreadCount() ?? unreadCount;
    await refreshCount({ force: true });
    if ((getCachedUnreadCount() ?? 0) > before) {
      await refreshList({ force: true });
    }
  });
  useEffect(() => {
    const look = () => void lookForNews();
    window.addEventListener("focus", look);
    return () => window.removeEventListener("focus", look);
  }, []);

  const knownIds = useRef<ReadonlySet<string>>(new Set());
  useEffect(() => {
    knownIds.current = applyInboxListSideEffects(notifications, knownIds.current, status === "connected");
  }, [notifications, status]);

  const value = useMemo(
    () => ({ notifications, unreadCount, isLoading, error, refresh, ...mutations }),
    [notifications, unreadCount, isLoading, error, refresh, mutations],
  );
  return <NotificationsContext value={value}>{children}</NotificationsContext>;
}
