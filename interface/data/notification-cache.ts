import { windowEvent } from "./data-events";

export const NOTIFICATIONS_INVALIDATE_EVENT = "notifications:invalidate";

/** Asks the inbox to reload, and whoever else shows notifications. */
export const [emitNotificationsInvalidate, onNotificationsInvalidate] =
  windowEvent<never>(NOTIFICATIONS_INVALIDATE_EVENT);
