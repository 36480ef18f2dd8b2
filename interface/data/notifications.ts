import {
  type LinkedNotification,
  resolveNotificationHref as resolveSharedNotificationHref,
} from "@shared/links/notification-href";
import { personalTaskHref, teamTaskHref } from "@shared/links/routes";
import { normalizeInviteCode } from "@shared/teams/invite-codes";
import type { Notification, NotificationType } from "@shared/teams/notifications";
import { emitNotificationsInvalidate } from "./data-events";

export const GITHUB_NOTIFICATION_TYPES: readonly NotificationType[] = ["github_pr_merged", "github_pr_checks_failed"];

const INVITES_SEARCHED = 50;

/** Reads a text from a notification's metadata; undefined when the service put none there. */
export function notificationMetadataString(
  metadata: Notification["metadata"] | undefined,
  key: string,
): string | undefined {
  const value = metadata?.[key];
  return typeof value === "string" ? value : undefined;
}

export function resolveGithubNotificationHref({ type, metadata }: LinkedNotification): string | null {
  const taskId = notificationMetadataString(metadata, "taskId");
  if (!taskId || !GITHUB_NOTIFICATION_TYPES.includes(type)) {
    return null;
  }
  const teamId = notificationMetadataString(metadata, "teamId");
  return teamId ? teamTaskHref(teamId, taskId) : personalTaskHref(taskId);
}

/** The page that a notification links to, or null. */
export const resolveNotificationHref = (notification: LinkedNotification): string | null =>
  resolveSharedNotificationHref(notification) ?? resolveGithubNotificationHref(notification);

export const isNotificationToday = (iso: string): boolean => new Date(iso).toDateString() === new Date().toDateString();

export function groupNotifications<Dated extends Pick<Notification, "createdAt">>(notifications: readonly Dated[]) {
  const today: Dated[] = [];
  const earlier: Dated[] = [];
  for (const notification of notifications) {
    (isNotificationToday(notification.createdAt) ? today : earlier).push(notification);
  }
  return { today, earlier };
}

export const inviteCodeFromNotification = ({ metadata }: Pick<Notification, "metadata">): string | null =>
  normalizeInviteCode(notificationMetadataString(metadata, "inviteCode") ?? "") || null;

/**
 * Removes the invitations of a used code from the inbox. Rejects when one of them can't be removed. Callers ignore
 * that, because the joining or declining itself has succeeded.
 */
export async function dismissInviteNotifications(inviteCode: string): Promise<void> {
  const code = normalizeInviteCode(inviteCode);
  const { notifications } = await window.notifications.list({ limit: INVITES_SEARCHED });
  const used = notifications.filter(
    (notification) => notification.type === "team_invite" && inviteCodeFromNotification(notification) === code,
  );
  if (used.length > 0) {
    await Promise.all(used.map(({ id }) => window.notifications.dismiss(id)));
    emitNotificationsInvalidate();
  }
}
