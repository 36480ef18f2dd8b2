import type { Notification } from "@shared/teams/notifications";
import {
  dispatchMessagesDataChanged,
  dispatchTasksDataChanged,
  dispatchTeamsDataChanged,
} from "../../data/data-events";
import { notificationMetadataString } from "../../data/notifications";

/** Reloads the data that a new notification concerns. That matters while the event stream is interrupted. */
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

/** Returns all ids that are now known. */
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
