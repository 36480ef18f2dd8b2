import { z } from "zod";
import { dateTime, id } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { teamMemberPresenceActivitySchema, teamMemberPresenceStatusSchema } from "../teams/presence";

export const syncEventTypeSchema = z.enum([
  "team.updated",
  "team.deleted",
  "teams.changed",
  "team.members.changed",
  "team.channels.changed",
  "team.messages.changed",
  "team.calls.changed",
  "team.typing.changed",
  "team.presence.changed",
  "tasks.changed",
  "notifications.changed",
  "categories.changed",
  "notes.changed",
  "habits.changed",
  "goals.changed",
  "team.notes.changed",
  "team.files.changed",
  "routines.changed",
  "recurring_tasks.changed",
  "projects.changed",
  "templates.changed",
  "team_templates.changed",
  "planning_prefs.changed",
  "notification-prefs.updated",
  "support_tickets.changed",
  "approvals.changed",
]);
export type SyncEventType = z.infer<typeof syncEventTypeSchema>;

/** Tells what kind of data has changed, but not the new data. If an id is missing, any item may have changed. */
export const syncEventSchema = z.object({
  type: syncEventTypeSchema,
  /** For "approvals.changed", the id of the company's root team. */
  teamId: id.optional(),
  channelId: id.optional(),
  messageId: id.optional(),
  ticketId: id.optional(),
  projectId: id.optional(),
  lifeContext: lifeContextSchema.optional(),
  userId: id.optional(),
  userName: z.string().optional(),
  isTyping: z.boolean().optional(),
  status: teamMemberPresenceStatusSchema.optional(),
  activity: teamMemberPresenceActivitySchema.nullish(),
  occurredAt: dateTime,
});
export type SyncEvent = z.infer<typeof syncEventSchema>;

/** If nothing has arrived for this time, the connection is considered lost. */
export const SYNC_STREAM_IDLE_TIMEOUT_MS = 300_000;

export function apiBaseToSyncStreamUrl(apiBaseUrl: string): string {
  const url = new URL(apiBaseUrl);
  url.pathname = `${url.pathname.replace(/\/$/, "")}/sync/stream`;
  url.search = "";
  return url.href;
}

const DATA = "data:";

/** Reports the events in all complete messages. Returns the incomplete rest, which belongs before the next chunk. */
export function consumeSyncSseBuffer(buffer: string, onEvent: (event: SyncEvent) => void): string {
  // Some proxies change the line ends. Without this, no message would ever be complete.
  const frames = buffer.replaceAll("\r\n", "\n").split("\n\n");
  const rest = frames.pop() ?? "";
  for (const frame of frames) {
    const line = frame.split("\n").find((line) => line.startsWith(DATA)) ?? DATA;
    try {
      onEvent(syncEventSchema.parse(JSON.parse(line.slice(DATA.length).trim())));
    } catch {
      // An invalid message or an error in the listener must not stop the following events.
    }
  }
  return rest;
}
