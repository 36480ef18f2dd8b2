import type { NamesOf } from "../requests";

export const notificationsNames: NamesOf<"notifications"> = {
  list: true,
  getUnreadCount: true,
  markRead: true,
  markUnread: true,
  markAllRead: true,
  dismiss: true,
  dismissBulk: true,
};
