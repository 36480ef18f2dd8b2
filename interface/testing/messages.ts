/*
 * Imitates the part of the teams service that handles channel messages. All messages sit in one
 * array in the order of posting, which the listing relies on for paging. Tests call `post` and
 * `change` directly to act as other users, and most mocks that write go through the same two
 * functions. Deleting only marks a message, so that it can be restored.
 */
import type { Bridge } from "@shared/ipc/bridge";
import type { ChannelMessage } from "@shared/teams/channel-messages";
import { vi } from "vitest";

type Teams = Bridge["teams"];

/** A message by Priya in the channel "general". Its id is its text. */
export const aMessage = (text: string, more: Partial<ChannelMessage> = {}): ChannelMessage => ({
  id: text,
  channelId: "general",
  authorId: "priya",
  authorName: "Priya Nair",
  text,
  mentions: [],
  createdAt: new Date().toISOString(),
  attachments: [],
  driveLinks: [],
  ...more,
});

/** A service with the messages of one channel. New messages are by `authorId`. */
export function serveMessages(authorId: string) {
  const stored: ChannelMessage[] = [];
  let made = 0;
  function post(text: string, more: Partial<ChannelMessage> = {}): ChannelMessage {
    made += 1;
    // Ids run "m1", "m2" and so on. Adding the counter in milliseconds keeps the times ascending
    // even for messages posted within the same millisecond. `more` comes last and can replace
    // both.
    const message = aMessage(text, { id: `m${made}`, createdAt: new Date(Date.now() + made).toISOString(), ...more });
    stored.push(message);
    return message;
  }
  // `changes` receives the current message and returns just the fields to replace.
  function change(messageId: string, changes: (message: ChannelMessage) => Partial<ChannelMessage>) {
    const index = stored.findIndex(({ id }) => id === messageId);
    const message = stored[index];
    if (!message) {
      throw { code: "MESSAGE_NOT_FOUND" };
    }
    // A new object takes the old one's place, so a message returned earlier by `post` keeps its
    // old values.
    stored[index] = { ...message, ...changes(message) };
    return stored[index];
  }
  const requests = {
    listChannelMessages: vi.fn<Teams["listChannelMessages"]>(async (_team, channelId, query) => {
      // The message named by `before` is itself left out. Of "m1" to "m5", with `before` "m4" and
      // a limit of 2, the slice holds "m1" to "m3" and the answer "m2" and "m3". Cutting before
      // filtering lets a deleted message still mark the place.
      const end = query?.before ? stored.findIndex(({ id }) => id === query.before) : stored.length;
      const listed = stored.slice(0, end).filter((one) => one.channelId === channelId && !one.deletedAt);
      return { messages: structuredClone(listed.slice(-Number(query?.limit ?? 50))) };
    }),
    createChannelMessage: vi.fn<Teams["createChannelMessage"]>(async (_team, channelId, { text = "", ...reply }) =>
      post(text, { ...reply, channelId, authorId }),
    ),
    uploadChannelMessageAttachment: vi.fn<Teams["uploadChannelMessageAttachment"]>(async (_team, _channel, id, file) =>
      change(id, ({ attachments }) => ({
        attachments: [
          ...attachments,
          { id: file.name, name: file.name, sizeBytes: file.size, mimeType: file.type, url: `/files/${file.name}` },
        ],
      })),
    ),
    updateChannelMessage: vi.fn<Teams["updateChannelMessage"]>(async (_team, _channel, id, edit) =>
      change(id, () => edit),
    ),
    deleteChannelMessage: vi.fn<Teams["deleteChannelMessage"]>(async (_team, _channel, id) => {
      // The message stays in the array with a deletion time, which hides it from the listing until
      // restoring sets the time to null.
      change(id, () => ({ deletedAt: new Date().toISOString() }));
      return { message: "Deleted" };
    }),
    restoreChannelMessage: vi.fn<Teams["restoreChannelMessage"]>(async (_team, _channel, id) =>
      change(id, () => ({ deletedAt: null })),
    ),
    addChannelMessageReaction: vi.fn<Teams["addChannelMessageReaction"]>(async (_team, _channel, id, { emoji }) =>
      change(id, ({ reactions = [], createdAt }) => ({
        reactions: [...reactions, { emoji, userId: authorId, createdAt }],
      })),
    ),
    signalChannelTyping: vi.fn<Teams["signalChannelTyping"]>(async () => {}),
    markChannelMessageRead: vi.fn<Teams["markChannelMessageRead"]>(async () => ({ readCount: 1 })),
    listPinnedChannelMessages: vi.fn<Teams["listPinnedChannelMessages"]>(async () => ({
      messages: stored.filter(({ pinnedAt }) => pinnedAt),
    })),
  };
  return { requests, stored, post, change };
}
