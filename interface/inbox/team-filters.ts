import type { Notification } from "@shared/teams/notifications";
import { notificationMetadataString } from "../data/notifications";

const teamOf = ({ metadata }: Notification) => notificationMetadataString(metadata, "teamId");

export const isTeamNotification = (notification: Notification): boolean =>
  notification.type === "team_invite" || Boolean(teamOf(notification));

/** The notifications of one team, or of all teams. */
export const filterTeamNotifications = (notifications: readonly Notification[], teamId?: string | null) =>
  notifications.filter((item) => (teamId ? teamOf(item) === teamId : isTeamNotification(item)));

/** Only counts loaded notifications, because the service doesn't count by team. */
export const countUnreadTeamNotifications = (notifications: readonly Notification[]): number =>
  filterTeamNotifications(notifications).filter(({ readAt }) => !readAt).length;

export const hasUnreadForTeam = (notifications: readonly Notification[], teamId: string): boolean =>
  notifications.some((item) => !item.readAt && teamOf(item) === teamId);
