import type { ChannelMessage } from "@shared/teams/channel-messages";
import { formatDateDividerKey } from "../../kit/dates/format";
import { type MessageList, timeOf } from "../data/message-list";

const GROUP_WINDOW_MS = 300_000;

/** A message and what is shown above it. Dividers aren't rows, so that the scroll position can depend on any row. */
export interface TimelineRow {
  message: ChannelMessage;
  startsGroup: boolean;
  startsDay: boolean;
  isFirstUnread: boolean;
}

interface RowOptions {
  hasOlderMessages: boolean;
  firstUnreadMessageId: string | null;
  announcementChannel: boolean;
  /** The zone of the days that separate messages. */
  timeZone: string;
}

/** Remembers the date of each message, so that a new one doesn't recalculate thousands. */
const moments = new WeakMap<ChannelMessage, { timeZone: string; time: number; day: string }>();

function momentOf(message: ChannelMessage, timeZone: string) {
  let moment = moments.get(message);
  if (moment?.timeZone !== timeZone) {
    moment = { timeZone, time: timeOf(message), day: formatDateDividerKey(message.createdAt) };
    moments.set(message, moment);
  }
  return moment;
}

export const buildTimelineRows = (messages: MessageList, options: RowOptions): TimelineRow[] =>
  messages.map((message, index) => {
    const previous = messages[index - 1];
    const isFirstUnread = message.id === options.firstUnreadMessageId;
    if (!previous) {
      return { message, isFirstUnread, startsGroup: true, startsDay: options.hasOlderMessages };
    }
    const [before, now] = [momentOf(previous, options.timeZone), momentOf(message, options.timeZone)];
    const startsDay = before.day !== now.day;
    const continues = previous.authorId === message.authorId && now.time - before.time <= GROUP_WINDOW_MS;
    return { message, isFirstUnread, startsDay, startsGroup: options.announcementChannel || startsDay || !continues };
  });

/** Heights in pixels, as in the style sheet. Only an estimate until a row is drawn and measured. */
const HEIGHTS = { line: 21, lineFrame: 4, headerFrame: 34, day: 40, unread: 28, quote: 23, files: 60, reactions: 31 };

export function estimateTimelineRowSize({ message, startsGroup, startsDay, isFirstUnread }: TimelineRow): number {
  const { text, replyPreview, attachments, driveLinks, reactions } = message;
  return (
    (startsGroup ? HEIGHTS.headerFrame : HEIGHTS.lineFrame) +
    (text ? text.split("\n").length * HEIGHTS.line : 0) +
    (startsDay ? HEIGHTS.day : 0) +
    (isFirstUnread ? HEIGHTS.unread : 0) +
    (replyPreview ? HEIGHTS.quote : 0) +
    (attachments.length + driveLinks.length > 0 ? HEIGHTS.files : 0) +
    (reactions?.length ? HEIGHTS.reactions : 0)
  );
}

export interface ReadReceiptAnchor {
  messageId: string;
  readerIds: readonly string[];
  allSeen: boolean;
}

/** The latest own message that another person has read. */
export function resolveReadReceiptAnchor(
  messages: MessageList,
  currentUserId: string,
  otherMemberCount: number,
): ReadReceiptAnchor | null {
  const readersOf = ({ readBy = [] }: ChannelMessage) =>
    readBy.map(({ userId }) => userId).filter((userId) => userId !== currentUserId);
  const message = messages.findLast((one) => one.authorId === currentUserId && readersOf(one).length > 0);
  if (!message || otherMemberCount <= 0) {
    return null;
  }
  const readerIds = readersOf(message);
  return { messageId: message.id, readerIds, allSeen: readerIds.length >= otherMemberCount };
}
