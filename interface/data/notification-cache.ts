import { windowEvent } from "./data-events";

export const NOTIFICATIONS_INVALIDATE_EVENT = "notifications:invalidate";

/** Asks the inbox, and everything else that shows notifications, to reload. */
export const [emitNotificationsInvalidate, onNotificationsInvalidate] =
  windowEvent<never>(NOTIFICATIONS_INVALIDATE_EVENT);
