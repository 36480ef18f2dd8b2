import type { Notification } from "@shared/teams/notifications";
import { notificationMetadataString } from "../data/notifications";

const teamOf = ({ metadata }: Notification) => notificationMetadataString(metadata, "teamId");

export const isTeamNotification = (notification: Notification): boolean =>
  notification.type === "team_invite" || Boolean(teamOf(notification));

/** Those of one team, or of any. */
export const filterTeamNotifications = (notifications: readonly Notification[], teamId?: string | null) =>
  notifications.filter((item) => (teamId ? teamOf(item) === teamId : isTeamNotification(item)));

/** Among those that are loaded: the service counts only all together. */
export const countUnreadTeamNotifications = (notifications: readonly Notification[]): number =>
  filterTeamNotifications(notifications).filter(({ readAt }) => !readAt).length;

export const hasUnreadForTeam = (notifications: readonly Notification[], teamId: string): boolean =>
  notifications.some((item) => !item.readAt && teamOf(item) === teamId);
