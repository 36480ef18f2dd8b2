import { useEffect } from "react";
import { emitNotificationsInvalidate } from "../../data/notification-cache";

/** The main process learns of reminders by a poll of its own. */
export function NotificationChangedSync() {
  useEffect(() => window.notifications?.onChanged?.(() => emitNotificationsInvalidate()), []);
  return null;
}
