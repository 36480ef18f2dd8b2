import type { Notification } from "@shared/teams/notifications";

type Inbox = readonly Notification[];

const setReadAt = (notifications: Inbox, id: string, readAt: string | null): Inbox =>
  notifications.map((item) => (item.id === id ? { ...item, readAt } : item));

export const applyOptimisticMarkRead = (notifications: Inbox, id: string, readAt: string): Inbox =>
  setReadAt(notifications, id, readAt);

export const applyOptimisticMarkUnread = (notifications: Inbox, id: string): Inbox =>
  setReadAt(notifications, id, null);

export const applyOptimisticMarkAllRead = (notifications: Inbox, readAt: string): Inbox =>
  notifications.map((item) => (item.readAt ? item : { ...item, readAt }));

export const rollbackMarkRead = (notifications: Inbox, id: string, snapshot: Notification): Inbox =>
  notifications.map((item) => (item.id === id ? snapshot : item));

/** As many as the service takes in one request. */
export const DISMISS_BULK_MAX_IDS = 200;

export function chunkDismissIds(ids: readonly string[], size = DISMISS_BULK_MAX_IDS): string[][] {
  const distinct = [...new Set(ids)];
  return Array.from({ length: Math.ceil(distinct.length / size) }, (_, index) =>
    distinct.slice(index * size, (index + 1) * size),
  );
}

/** Answers how many went. After a failure the chunks before it stay dismissed. */
export async function dismissNotificationsInBulk(ids: readonly string[]): Promise<number> {
  let dismissed = 0;
  for (const chunk of chunkDismissIds(ids)) {
    dismissed += (await window.notifications.dismissBulk({ ids: chunk })).dismissedCount;
  }
  return dismissed;
}
