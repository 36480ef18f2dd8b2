import { notificationsApi } from "@shared/api/notifications";
import { type Notification, type NotificationInboxScope, notificationSchema } from "@shared/teams/notifications";
import type { Row } from "../access";
import { Records } from "../records";
import { type Caller, serve } from "../routes";

export const notifications = new Records("notifications", notificationSchema, {
  missing: "NOTIFICATION_NOT_FOUND",
  event: "notifications.changed",
});

const inboxOf = ({ service, user }: Caller): Row<Notification>[] =>
  notifications.all(service).filter(({ owner }) => owner === user.id);

const isIn = ({ metadata }: Notification, scope: NotificationInboxScope) =>
  scope === "all" || Boolean(metadata.teamId) === (scope === "team");

const mark = (call: Caller, readAt: string | null) =>
  notifications.change(call.service, notifications.reach(call), { readAt });

export const notificationRoutes = serve(notificationsApi, {
  list(call) {
    const { unreadOnly, ...query } = call.query;
    const { items, nextCursor = null } = notifications.page(
      { ...call, query: { ...query, newestFirst: true } },
      ({ readAt }) => !unreadOnly || readAt === null,
    );
    return { notifications: items, nextCursor };
  },
  getUnreadCount: (call) => ({ count: inboxOf(call).filter(({ record }) => record.readAt === null).length }),
  markRead: (call) => mark(call, new Date().toISOString()),
  markUnread: (call) => mark(call, null),

  markAllRead(call) {
    const readAt = new Date().toISOString();
    for (const row of inboxOf(call).filter(({ record }) => record.readAt === null)) {
      notifications.change(call.service, row, { readAt });
    }
    return { message: "All marked as read" };
  },

  dismiss: notifications.delete,

  dismissBulk(call) {
    const { ids, scope } = call.body;
    const dismissed = inboxOf(call).filter(({ record }) => (scope ? isIn(record, scope) : ids?.includes(record.id)));
    for (const row of dismissed) {
      notifications.remove(call.service, row);
    }
    return { message: "Dismissed", dismissedCount: dismissed.length };
  },
});
