import { useEffect } from "react";
import { emitNotificationsInvalidate } from "../../data/data-events";

/** Reloads notifications when the main process has found a reminder. */
export function NotificationChangedSync() {
  useEffect(() => window.notifications?.onChanged?.(() => emitNotificationsInvalidate()), []);
  return null;
}
