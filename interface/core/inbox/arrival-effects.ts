import type { Notification } from "@shared/teams/notifications";
import {
  dispatchMessagesDataChanged,
  dispatchTasksDataChanged,
  dispatchTeamsDataChanged,
} from "../../data/data-events";
import { notificationMetadataString } from "../../data/notifications";

/** Nudges the screens that a new notification concerns; while the stream is down it stands in for its events. */
export function applyNewInboxNotificationEffects(
  { id, type, metadata }: Notification,
  knownIds: ReadonlySet<string>,
  syncConnected: boolean,
): void {
  if (knownIds.has(id)) {
    return;
  }
  const teamId = notificationMetadataString(metadata, "teamId");
  if (type === "message") {
    dispatchMessagesDataChanged({ teamId, channelId: notificationMetadataString(metadata, "channelId") });
  } else if (type === "team_invite" && !syncConnected) {
    dispatchTeamsDataChanged();
  } else if (type === "task_assigned" && !syncConnected) {
    dispatchTasksDataChanged({ teamId });
  }
}

/** Answers the ids that are known from now on. */
export function applyInboxListSideEffects(
  notifications: readonly Notification[],
  knownIds: ReadonlySet<string>,
  syncConnected: boolean,
): ReadonlySet<string> {
  for (const item of notifications) {
    applyNewInboxNotificationEffects(item, knownIds, syncConnected);
  }
  return new Set(notifications.map(({ id }) => id));
}
