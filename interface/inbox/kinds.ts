import { msg } from "@shared/i18n/msg";
import type { Notification, NotificationType } from "@shared/teams/notifications";
import { notificationMetadataString } from "../data/notifications";
import type { KindBadgeProps } from "../kit/kind-badge";

/** Without a tone it is neutral. */
interface NotificationKind extends Pick<KindBadgeProps, "icon" | "tone"> {
  /** Shown if the notification has no text. */
  label: string;
  /** The label of the button that opens the notification's subject. Defaults to "Open". See `openLabelOf`. */
  openLabel?: string;
}

export const NOTIFICATION_KINDS: Readonly<Record<NotificationType, NotificationKind>> = {
  team_invite: { label: msg("Team invite"), tone: "accent", icon: "userplus", openLabel: msg("View invite") },
  team_deleted: { label: msg("Team deleted"), tone: "warning", icon: "info" },
  task_assigned: { label: msg("Task assigned"), tone: "info", icon: "checkcircle", openLabel: msg("Open task") },
  task_due: { label: msg("Task due"), tone: "warning", icon: "clock", openLabel: msg("Open task") },
  habit_reminder: { label: msg("Habit reminder"), tone: "success", icon: "clock", openLabel: msg("Open habit") },
  goal_reminder: { label: msg("Goal reminder"), tone: "success", icon: "clock", openLabel: msg("Open goal") },
  routine_due: { label: msg("Routine due"), tone: "success", icon: "clock", openLabel: msg("Open routine") },
  routine_reminder: { label: msg("Routine reminder"), tone: "success", icon: "clock", openLabel: msg("Open routine") },
  message: { label: msg("Message"), tone: "info", icon: "message", openLabel: msg("Open in channel") },
  mention: { label: msg("Mention"), tone: "accent", icon: "message", openLabel: msg("Open in channel") },
  call_started: { label: msg("Voice call"), tone: "accent", icon: "phone", openLabel: msg("Join call") },
  approval_requested: { label: msg("Approval requested"), tone: "warning", icon: "info" },
  approval_decided: { label: msg("Approval decided"), tone: "info", icon: "info" },
  automation_failed: { label: msg("Automation failed"), icon: "info" },
  team_join_request: { label: msg("Join request"), tone: "accent", icon: "userplus" },
  team_join_approved: { label: msg("Join approved"), tone: "success", icon: "userplus" },
  team_join_declined: { label: msg("Join declined"), icon: "info" },
  account_warning: { label: msg("Account warning"), tone: "warning", icon: "info" },
  github_pr_merged: { label: msg("Pull request merged"), tone: "success", icon: "branch" },
  github_pr_checks_failed: { label: msg("Checks failed"), tone: "warning", icon: "info" },
  system: { label: msg("Alert"), icon: "info" },
};

/** Users are also mentioned outside of channels. */
const MENTION_OPEN_LABELS = new Map([
  ["task_comment", msg("Open task")],
  ["team_note", msg("Open")],
  ["call_started", msg("Join call")],
]);

export function openLabelOf({ type, metadata }: Pick<Notification, "type" | "metadata">): string {
  const source = type === "mention" && notificationMetadataString(metadata, "source");
  return (source && MENTION_OPEN_LABELS.get(source)) || (NOTIFICATION_KINDS[type].openLabel ?? msg("Open"));
}
