import type { Notification } from "@shared/teams/notifications";
import { createAccountCache } from "./client-caches";
import { windowEvent } from "./data-events";

/** As many as the first page of the inbox shows. */
const INBOX_PAGE_SIZE = 30;

export const UNREAD_COUNT_CACHE_KEY = "unread-count";
export const INBOX_LIST_CACHE_KEY = "inbox-list";

export const unreadCountCache = createAccountCache<number>();
export const inboxListCache = createAccountCache<readonly Notification[]>();

export const fetchUnreadCount = async (): Promise<number> => (await window.notifications.getUnreadCount()).count;
export const fetchInboxList = async (): Promise<readonly Notification[]> =>
  (await window.notifications.list({ limit: INBOX_PAGE_SIZE })).notifications;

const cachedUnreadCount = () => unreadCountCache.get(UNREAD_COUNT_CACHE_KEY);
const cachedInboxList = () => inboxListCache.get(INBOX_LIST_CACHE_KEY);

export const isUnreadCountCacheFresh = (): boolean => unreadCountCache.isFresh(cachedUnreadCount());
export const isInboxListCacheFresh = (): boolean => inboxListCache.isFresh(cachedInboxList());
export const isInboxListCacheUsable = (): boolean => inboxListCache.isUsable(cachedInboxList());

export const getCachedUnreadCount = (): number | undefined =>
  unreadCountCache.isUsable(cachedUnreadCount()) ? cachedUnreadCount()?.value : undefined;
export const getCachedInboxList = (): readonly Notification[] | undefined =>
  isInboxListCacheUsable() ? cachedInboxList()?.value : undefined;

export const setCachedUnreadCount = (count: number): void => unreadCountCache.set(UNREAD_COUNT_CACHE_KEY, count);
export const setCachedInboxList = (notifications: readonly Notification[]): void =>
  inboxListCache.set(INBOX_LIST_CACHE_KEY, notifications);

export function clearNotificationsCache(): void {
  unreadCountCache.clear();
  inboxListCache.clear();
}

export const NOTIFICATIONS_INVALIDATE_EVENT = "notifications:invalidate";

/** Asks the inbox to reload, and whoever else shows notifications. */
export const [emitNotificationsInvalidate, onNotificationsInvalidate] =
  windowEvent<never>(NOTIFICATIONS_INVALIDATE_EVENT);
