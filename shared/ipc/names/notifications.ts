import type { NamesOf } from "../requests";

export const notificationsNames: NamesOf<"notifications"> = {
  list: "service",
  getUnreadCount: "service",
  markRead: "service",
  markUnread: "service",
  markAllRead: "service",
  dismiss: "service",
  dismissBulk: "service",
};
