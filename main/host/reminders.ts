import { resolveNotificationHref } from "@shared/links/notification-href";
import { readReminderMeetingUrl } from "@shared/links/reminder-meeting";
import type { NotificationType, Notification as Reminder } from "@shared/teams/notifications";
import { Notification, shell } from "electron";
import { createLazyApiClient } from "../api/client";
import type { ApiClientConfig } from "../api/request";
import { t } from "../base/main-locale";
import { focusMainWindow, getMainWindow } from "../base/main-window";
import { push } from "../base/push";
import { isMainRateLimitBackoffActive } from "../services/rate-limit";
import { openAppRoute } from "./links/app-link";

const POLL_INTERVAL_MS = 60_000;
const PAGE_SIZE = 50;
const SEEN_IDS_LIMIT = 500;

const REMINDER_TYPES: ReadonlySet<NotificationType> = new Set<NotificationType>([
  "task_due",
  "habit_reminder",
  "goal_reminder",
  "routine_due",
  "routine_reminder",
]);

/** A set that drops its oldest id once it is full. Adding an id again doesn't make it newer. */
export function createBoundedIdSet(limit: number): { has(id: string): boolean; add(id: string): void } {
  const ids = new Set<string>();
  return {
    has: (id) => ids.has(id),
    add(id) {
      ids.add(id);
      const [oldest] = ids;
      if (ids.size > limit && oldest !== undefined) {
        ids.delete(oldest);
      }
    },
  };
}

/** Shows reminders as system notifications, even while the window is in the background. */
export function initReminderNotifications(config: ApiClientConfig): void {
  const notifications = createLazyApiClient(
    async () => (await import("@shared/api/notifications")).notificationsApi,
    config,
  );
  const seen = createBoundedIdSet(SEEN_IDS_LIMIT);
  let seeded = false;
  let polling = false;

  const poll = async () => {
    if (polling || !config.getAccessToken?.() || isMainRateLimitBackoffActive()) {
      return;
    }
    polling = true;
    try {
      const { notifications: unread } = await notifications.list({ unreadOnly: true, limit: PAGE_SIZE });
      for (const reminder of unread.filter(({ id, type }) => REMINDER_TYPES.has(type) && !seen.has(id))) {
        seen.add(reminder.id);
        // Notifications from before the start are not announced.
        if (seeded) {
          showNativeNotification(reminder);
          push(getMainWindow(), "notifications:changed", undefined);
        }
      }
      seeded = true;
    } catch {
      // After a failure, the next poll tries again.
    } finally {
      polling = false;
    }
  };
  void poll();
  setInterval(poll, POLL_INTERVAL_MS);
}

/** Keep a reference: a notification that is garbage collected doesn't report clicks. */
const shown = new Set<Notification>();

export function showNativeNotification(reminder: Reminder): void {
  if (!Notification.isSupported()) {
    return;
  }
  const meetingUrl = process.platform === "darwin" ? readReminderMeetingUrl(reminder) : null;
  const notification = new Notification({
    title: reminder.title,
    body: reminder.body,
    ...(meetingUrl && { actions: [{ type: "button", text: t("Join") }] }),
  });
  notification.on("action", ({ actionIndex }) => {
    if (actionIndex === 0 && meetingUrl) {
      shell.openExternal(meetingUrl).catch((failure) => console.warn("[reminders] Could not open a meeting.", failure));
    }
  });
  notification.on("click", () => openReminder(reminder));
  notification.on("close", () => shown.delete(notification));
  shown.add(notification);
  notification.show();
}

function openReminder(reminder: Reminder): void {
  const href = resolveNotificationHref(reminder);
  if (href && getMainWindow()) {
    openAppRoute(href);
  } else {
    focusMainWindow();
  }
}
