/*
 * Handles the messages of a team channel: listing, writing, editing, deleting, restoring, pinning,
 * reactions, search and read marks. `channelFor` settles whether the caller may use the channel,
 * `messageFor` then finds a message that isn't deleted, and `change` stores the new values and
 * returns the message as clients see it. Deleting only sets `deletedAt`, which is what makes
 * restoring possible. Read marks hold the last message a user has read, so the code relies on
 * message ids that sort in the order of writing.
 */
import type { teamsApi } from "@shared/api/teams";
import { shortenText } from "@shared/common/cut-text";
import type { ChannelMessage, ChannelMessageReplyPreview } from "@shared/teams/channel-messages";
import { nameOf } from "../accounts";
import { pageOf } from "../listing";
import { mentionsIn } from "../mentions";
import { refuse } from "../refusal";
import type { Caller, Handlers } from "../routes";
import type { Service } from "../state";
import { announceMessage } from "./message-notices";
import { channelFor, may, messagesOf, readMarkOf } from "./team-channels";
import { tell } from "./team-people";
import { messages, readMarks, type StoredMessage } from "./team-records";

const RESTORABLE_MS = 10 * 60_000;
const SNIPPET_LENGTH = 120;

/**
 * Built anew for each answer, so a reply shows the current text of the message it answers. Once
 * that message is deleted or gone, only its id is passed on.
 */
function previewReply(service: Service, messageId: string): ChannelMessageReplyPreview {
  const answered = messages.find(service, messageId)?.record;
  if (!answered || answered.deletedAt) {
    return { messageId, deleted: true };
  }
  const { authorId, text } = answered;
  return { messageId, authorId, authorName: nameOf(service, authorId), text, deleted: false };
}

function showMessage(service: Service, message: StoredMessage): ChannelMessage {
  const { id, channelId, authorId, replyToMessageId } = message;
  return {
    ...message,
    authorName: nameOf(service, authorId),
    readBy: readMarks
      .all(service)
      .map(({ record }) => record)
      .filter((mark) => mark.channelId === channelId && mark.messageId >= id && mark.userId !== authorId),
    ...(replyToMessageId && { replyPreview: previewReply(service, replyToMessageId) }),
  };
}

type MessageCall = Caller & { path: { channelId: string; messageId: string } };

/** Finds the message in the request's path. It has to belong to the channel in that path. */
function findMessage(call: MessageCall): StoredMessage {
  const channel = channelFor(call);
  const message = messages.find(call.service, call.path.messageId)?.record;
  return message?.channelId === channel.id ? message : refuse(404, "MESSAGE_NOT_FOUND");
}

/**
 * The usual way to a message. Deleted ones get the same refusal as unknown ones; only
 * `restoreChannelMessage` uses `findMessage` directly, because it needs to see them.
 */
function messageFor(call: MessageCall): StoredMessage {
  const message = findMessage(call);
  return message.deletedAt ? refuse(404, "MESSAGE_NOT_FOUND") : message;
}

const mayModerate = (call: MessageCall) => may(call, channelFor(call), "manageMessages");

/**
 * Checks nothing itself, so callers have to settle the message and the right to change it first.
 */
const change = ({ service, path }: MessageCall, changes: Partial<StoredMessage>): ChannelMessage =>
  showMessage(service, messages.changeById(service, path.messageId, changes));

/** Only the author may change the files of a message. */
export function changeMessageFiles(
  call: MessageCall,
  changes: (message: StoredMessage) => Partial<StoredMessage>,
): ChannelMessage {
  const message = messageFor(call);
  // `changes` is called only for the author, so its work isn't done for a request that is refused.
  return message.authorId === call.user.id ? change(call, changes(message)) : refuse(403, "MESSAGE_EDIT_FORBIDDEN");
}

function pin(call: MessageCall, pinnedAt: string | null): ChannelMessage {
  // Called only for its refusal: a missing or deleted message is reported before a missing right.
  messageFor(call);
  return mayModerate(call) ? change(call, { pinnedAt }) : refuse(403, "MESSAGE_PIN_FORBIDDEN");
}

/** Returns the text around the first match, or undefined if the text is short enough to be shown whole. */
function snippetOf(text: string, wanted: string): string | undefined {
  if (text.length <= SNIPPET_LENGTH) {
    return undefined;
  }
  // Leaves up to 40 characters before the match. A match at 100 starts the snippet at 60, with "…"
  // in front; a match at 25 starts it at 0, without one.
  const start = Math.max(0, text.toLowerCase().indexOf(wanted) - SNIPPET_LENGTH / 3);
  // The cut can fall inside an emoji, which takes two code units. The second half alone would be
  // unreadable, so it is removed.
  return (start > 0 ? "…" : "") + shortenText(text.slice(start).replace(/^[\uDC00-\uDFFF]/, ""), SNIPPET_LENGTH);
}

type MessageOperation = Extract<keyof Handlers<typeof teamsApi>, `${string}ChannelMessage${string}`>;

export const messageHandlers: Pick<Handlers<typeof teamsApi>, MessageOperation | "signalChannelTyping"> = {
  listChannelMessages(call) {
    const { service, query } = call;
    const found = messagesOf(service, channelFor(call).id);
    // Taking the newest first makes the limit keep the latest messages. The page is then reversed,
    // because the answer runs from old to new: of five messages with a limit of 2, it holds the
    // fourth and then the fifth.
    const { items } = pageOf(found, {}, { limit: query.limit, cursor: query.before, newestFirst: true });
    return { messages: items.reverse().map((message) => showMessage(service, message)) };
  },

  createChannelMessage(call) {
    const { service, user, body } = call;
    const channel = channelFor(call, "sendMessages");
    const { id: channelId, teamId } = channel;
    if (body.replyToMessageId) {
      const answered = messages.find(service, body.replyToMessageId) ?? refuse(404, "MESSAGE_REPLY_TARGET_NOT_FOUND");
      if (answered.record.channelId !== channelId) {
        return refuse(400, "MESSAGE_REPLY_TARGET_INVALID");
      }
    }
    // `body` comes first, so that the channel, the author and the mentions are set here and not by
    // the request.
    const draft = { ...body, channelId, authorId: user.id, mentions: mentionsIn(service, teamId, body.text) };
    const message = messages.insert(service, { owner: user.id, team: teamId }, draft);
    announceMessage(service, channel, message);
    return showMessage(service, message);
  },

  signalChannelTyping(call) {
    const { service, user, body } = call;
    const { id: channelId, teamId } = channelFor(call, "sendMessages");
    const typist = { userId: user.id, userName: nameOf(service, user.id), isTyping: body.isTyping };
    tell(service, service.membersOf(teamId), { type: "team.typing.changed", teamId, channelId, ...typist });
  },

  // Moves the user's mark forward, never back. With a mark at the fifth message, a request for the
  // third finds nothing new and changes nothing; one for the eighth covers the sixth to the
  // eighth. The user's own messages move the mark but aren't counted in the answer.
  markChannelMessageRead(call) {
    const { service, user, body } = call;
    const { id, channelId } = messageFor(call);
    const mark = readMarkOf(service, channelId, user.id);
    const readBefore = mark?.record.messageId ?? "";
    const messageId = body?.upToMessageId ?? id;
    const read = messagesOf(service, channelId).filter((one) => one.id > readBefore && one.id <= messageId);
    const next = { messageId, readAt: new Date().toISOString() };
    if (read.length > 0 && mark) {
      readMarks.change(service, mark, next);
    } else if (read.length > 0) {
      readMarks.insert(service, { owner: user.id, team: call.path.teamId }, { ...next, channelId });
    }
    return { readCount: read.filter(({ authorId }) => authorId !== user.id).length };
  },

  updateChannelMessage(call) {
    const { service, user, body, path } = call;
    const isAnnouncement = channelFor(call).kind === "announcement";
    // Moderators may edit the messages of others only in announcement channels, whereas they may
    // delete them in any channel.
    if (messageFor(call).authorId !== user.id && !(isAnnouncement && mayModerate(call))) {
      return refuse(403, "MESSAGE_EDIT_FORBIDDEN");
    }
    // The mentions are worked out again, because the new text may name other people.
    const mentions = mentionsIn(service, path.teamId, body.text);
    return change(call, { ...body, mentions, editedAt: new Date().toISOString() });
  },

  deleteChannelMessage(call) {
    if (messageFor(call).authorId !== call.user.id && !mayModerate(call)) {
      return refuse(403, "MESSAGE_DELETE_FORBIDDEN");
    }
    // The pin is removed too, and restoring doesn't bring it back.
    change(call, { deletedAt: new Date().toISOString(), pinnedAt: null });
    return { message: "Message deleted" };
  },

  restoreChannelMessage(call) {
    const { authorId, deletedAt } = findMessage(call);
    if (authorId !== call.user.id && !mayModerate(call)) {
      return refuse(403, "MESSAGE_RESTORE_FORBIDDEN");
    }
    // A message deleted at 12:00:00 can be restored up to and including 12:10:00. For one that
    // isn't deleted there is no time limit, and clearing `deletedAt` has no effect on it.
    if (deletedAt && Date.now() - Date.parse(deletedAt) > RESTORABLE_MS) {
      return refuse(409, "MESSAGE_RESTORE_EXPIRED");
    }
    return change(call, { deletedAt: null });
  },

  pinChannelMessage: (call) => pin(call, new Date().toISOString()),
  unpinChannelMessage: (call) => pin(call, null),

  listPinnedChannelMessages: (call) => ({
    messages: messagesOf(call.service, channelFor(call).id)
      .filter(({ pinnedAt }) => pinnedAt)
      .map((message) => showMessage(call.service, message)),
  }),

  searchChannelMessages(call) {
    const { q, ...page } = call.query;
    // Lower case on both sides makes the search ignore case. `snippetOf` expects the text in this
    // form, because it looks for it in lower-cased text.
    const wanted = q.toLowerCase();
    const found = messagesOf(call.service, channelFor(call).id).filter(({ text }) =>
      text.toLowerCase().includes(wanted),
    );
    const { items, nextCursor } = pageOf(found, {}, { ...page, newestFirst: true });
    const hits = items.map((message) => ({
      message: showMessage(call.service, message),
      snippet: snippetOf(message.text, wanted),
    }));
    return { hits, nextCursor };
  },

  addChannelMessageReaction(call) {
    const { user, body } = call;
    const { reactions = [] } = messageFor(call);
    channelFor(call, "addReactions");
    // A user may react with several emoji, but only once with each.
    if (reactions.some(({ emoji, userId }) => emoji === body.emoji && userId === user.id)) {
      return refuse(409, "MESSAGE_REACTION_DUPLICATE");
    }
    const reaction = { ...body, userId: user.id, createdAt: new Date().toISOString() };
    return change(call, { reactions: [...reactions, reaction] });
  },

  removeChannelMessageReaction(call) {
    const { reactions = [] } = messageFor(call);
    const isOwn = ({ emoji, userId }: (typeof reactions)[number]) =>
      emoji === call.query.emoji && userId === call.user.id;
    // Removing a reaction that isn't there succeeds and leaves the list as it was. The same emoji
    // from other users stays.
    return change(call, { reactions: reactions.filter((reaction) => !isOwn(reaction)) });
  },
};
