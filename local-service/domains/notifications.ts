import { notificationsApi } from "@shared/api/notifications";
import { type Notification, type NotificationInboxScope, notificationSchema } from "@shared/teams/notifications";
import type { Row } from "../access";
import { idAt, newId } from "../ids";
import { Records } from "../records";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";

export const notifications = new Records("notifications", notificationSchema, {
  missing: "NOTIFICATION_NOT_FOUND",
  event: "notifications.changed",
});

export type Notice = Pick<Notification, "type" | "title" | "body"> & Partial<Omit<Notification, "id">>;

interface Parties {
  /** The ids of the users to be told. */
  to: readonly string[];
  /** The user who caused the notification and therefore doesn't get it. */
  by?: string;
}

/** Puts notices into each recipient's inbox, with one event for each person. Returns the notifications made. */
export function notify(service: Service, { to, by }: Parties, notice: Notice | readonly Notice[]): Notification[] {
  // The inbox is sorted by id, so a notification with an earlier time needs an id of that time.
  const toDraft = (one: Notice) => ({ metadata: {}, ...one, id: one.createdAt ? idAt(one.createdAt) : newId() });
  return [...new Set(to)]
    .filter((owner) => owner !== by)
    .flatMap((owner) => notifications.insertMany(service, { owner, team: null }, [notice].flat().map(toDraft)));
}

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
    const unread = inboxOf(call).filter(({ record }) => record.readAt === null);
    notifications.changeMany(call.service, unread, { readAt: new Date().toISOString() });
    return { message: "All marked as read" };
  },

  dismiss: notifications.delete,

  dismissBulk(call) {
    const { ids, scope } = call.body;
    const dismissed = inboxOf(call).filter(({ record }) => (scope ? isIn(record, scope) : ids?.includes(record.id)));
    notifications.removeMany(call.service, dismissed);
    return { message: "Dismissed", dismissedCount: dismissed.length };
  },
});
