import type { Notification } from "@shared/teams/notifications";

/** An unread notification. Its title contains its id. */
export const makeNotification = (id: string, rest: Partial<Notification> = {}): Notification => ({
  id,
  type: "system",
  title: id,
  body: "",
  readAt: null,
  createdAt: "2026-01-05T08:00:00.000Z",
  actionUrl: null,
  metadata: {},
  ...rest,
});
