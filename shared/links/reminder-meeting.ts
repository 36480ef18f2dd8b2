import { isJoinableMeetingUrl } from "../integrations/meetings";
import type { Notification } from "../teams/notifications";

/** The address of the meeting that a task reminder offers to join. */
export function readReminderMeetingUrl({ type, metadata }: Pick<Notification, "type" | "metadata">): string | null {
  const address = typeof metadata.meetingUrl === "string" ? metadata.meetingUrl.trim() : "";
  return type === "task_due" && isJoinableMeetingUrl(address) && URL.canParse(address) ? address : null;
}
