import { cutText } from "@shared/common/cut-text";
import { nameOf } from "../accounts";
import type { Service } from "../state";
import { notify } from "./notifications";
import { viewersOf } from "./team-channels";
import { type StoredChannel, type StoredMessage, teams } from "./team-records";

const PREVIEW_LENGTH = 200;

/** The body and metadata of a notification about a message. */
export const aboutMessage = (service: Service, channel: StoredChannel, message: StoredMessage) => ({
  body: `#${channel.name}`,
  metadata: {
    source: channel.kind === "announcement" ? "announcement" : "channel_message",
    authorId: message.authorId,
    authorName: nameOf(service, message.authorId),
    teamId: channel.teamId,
    teamName: teams.find(service, channel.teamId)?.record.name,
    channelId: channel.id,
    channelName: channel.name,
    messageId: message.id,
    messagePreview: cutText(message.text, PREVIEW_LENGTH),
  },
});

/** Notifies the users whom a new message mentions. An announcement also notifies everybody else who can see it. */
export function announceMessage(service: Service, channel: StoredChannel, message: StoredMessage): void {
  const { authorId, mentions } = message;
  const authorName = nameOf(service, authorId);
  const viewers = viewersOf(service, channel);
  const named = viewers.filter((viewer) => mentions.some(({ userId }) => userId === viewer));
  const about = aboutMessage(service, channel, message);
  notify(service, { to: named, by: authorId }, { type: "mention", title: `${authorName} mentioned you`, ...about });
  if (channel.kind === "announcement") {
    const to = viewers.filter((viewer) => !named.includes(viewer));
    notify(service, { to, by: authorId }, { type: "message", title: `${authorName} posted an announcement`, ...about });
  }
}
