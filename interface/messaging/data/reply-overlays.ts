import { parseJson } from "@shared/common/parse-json";
import {
  type ChannelMessage,
  type ChannelMessageReplyPreview,
  channelMessageReplyPreviewSchema,
} from "@shared/teams/channel-messages";
import { z } from "zod";
import { readStoredText, writeStoredText } from "../../base/stored-text";
import type { MessageList } from "./message-list";

/**
 * The messages that replies from this device refer to, by the reply's id. Needed if the service doesn't return them.
 */
const storeSchema = z.record(z.string(), channelMessageReplyPreviewSchema);

/** Used if the local storage is full or disabled. */
const inMemory = new Map<string, z.infer<typeof storeSchema>>();

const keyOf = (channelId: string) => `tarnivex:message-reply-overlays:${channelId}`;

const readStore = (channelId: string) => ({
  ...storeSchema.safeParse(parseJson(readStoredText(keyOf(channelId)) ?? "{}")).data,
  ...inMemory.get(channelId),
});

export function saveReplyOverlay(channelId: string, messageId: string, preview: ChannelMessageReplyPreview): void {
  const store = { ...readStore(channelId), [messageId]: preview };
  inMemory.set(channelId, store);
  writeStoredText(keyOf(channelId), JSON.stringify(store));
}

export function mergeReplyOverlaysIntoMessages(messages: MessageList, channelId: string): MessageList {
  const store = readStore(channelId);
  return messages.map((message) => withPreview(message, store[message.id]));
}

export const withReplyOverlay = (message: ChannelMessage): ChannelMessage =>
  withPreview(message, readStore(message.channelId)[message.id]);

const withPreview = (message: ChannelMessage, replyPreview: ChannelMessageReplyPreview | undefined): ChannelMessage =>
  replyPreview && !message.replyPreview
    ? { ...message, replyToMessageId: replyPreview.messageId, replyPreview }
    : message;
