import type { ChannelMessage } from "@shared/teams/channel-messages";
import { keepIfSame } from "../../data/reuse-unchanged";

/** Sorted by the service's time, oldest first. */
export type MessageList = readonly ChannelMessage[];

export const MESSAGE_RECENT_PAGE_SIZE = 100;
export const MESSAGE_OLDER_PAGE_SIZE = 50;

export const PENDING_ID_PREFIX = "pending-";

const isPendingMessageId = (messageId: string): boolean => messageId.startsWith(PENDING_ID_PREFIX);

export const isMessagePendingDelivery = (message: ChannelMessage): boolean => message.deliveryStatus === "pending";

/** False while files are still being uploaded, even if the message already has its final id. */
export const isMessageActionable = (message: ChannelMessage): boolean =>
  !isPendingMessageId(message.id) && !isMessagePendingDelivery(message);

/** A message is created before its files are uploaded. Until then there is nothing to show. */
export const isMessageEmpty = ({ text, attachments, driveLinks }: ChannelMessage): boolean =>
  text === "" && attachments.length + driveLinks.length === 0;

export const timeOf = ({ createdAt }: Pick<ChannelMessage, "createdAt">): number => Date.parse(createdAt);

export const sortChannelMessages = (messages: MessageList): MessageList =>
  messages.toSorted((a, b) => timeOf(a) - timeOf(b));

/**
 * The known messages before a page. Within its range, the page replaces them. Searches from the end, because a channel
 * can have thousands and a page mostly brings the newest.
 */
export function messagesBefore(held: MessageList, page: MessageList): MessageList {
  const [first] = page;
  if (!first) {
    return held;
  }
  const index = held.findLastIndex(({ id }) => id === first.id);
  const paged = new Set(page.map(({ id }) => id));
  return held.slice(0, index < 0 ? indexAfter(held, timeOf(first)) : index).filter(({ id }) => !paged.has(id));
}

/** Removes deleted messages. Unchanged ones stay the same objects, so that their rows aren't drawn again. */
export function takePage(held: MessageList, page: MessageList): MessageList {
  const heldById = new Map(held.map((message) => [message.id, message]));
  return page
    .filter(({ deletedAt }) => !deletedAt)
    .map((message) => {
      const known = heldById.get(message.id);
      return keepIfSame(
        known,
        known?.editedAt && !message.editedAt ? { ...message, editedAt: known.editedAt } : message,
      );
    });
}

/** For the answer to a write. Missing fields keep their value, null clears them. */
export const updateChannelMessage = (messages: MessageList, updated: ChannelMessage): MessageList =>
  messages.map((message) => {
    if (message.id !== updated.id) {
      return message;
    }
    const { editedAt = message.editedAt, pinnedAt = message.pinnedAt } = updated;
    return { ...updated, editedAt, pinnedAt };
  });

/** Keeps an existing message, because a page may have brought a newer version. */
export const insertChannelMessage = (messages: MessageList, message: ChannelMessage): MessageList =>
  messages.some(({ id }) => id === message.id)
    ? messages
    : messages.toSpliced(indexAfter(messages, timeOf(message)), 0, message);

export const removeChannelMessage = (messages: MessageList, messageId: string): MessageList =>
  messages.filter(({ id }) => id !== messageId);

export const indexAfter = (messages: MessageList, time: number): number =>
  messages.findLastIndex((message) => timeOf(message) <= time) + 1;

export const keepListIfSame = (held: MessageList, next: MessageList): MessageList =>
  held.length === next.length && next.every((message, index) => message === held[index]) ? held : next;
