import { channelStore } from "../../messaging/data/channel-store";
import { type MessageList, timeOf } from "../../messaging/data/message-list";
import { pageBackTo } from "../../messaging/data/page-back";
import type { ChannelMessageMeta } from "../model";

const MAX_CHANNEL_PREVIEW_PAGES = 4;
/** A message's time may lie a little after that of its notification. */
const NOTIFIED_AT_TOLERANCE_MS = 5000;
const MESSAGES_BEFORE = 2;

/** The message by its id, or else its author's last one before the notification. */
export interface PreviewTarget extends Pick<ChannelMessageMeta, "teamId" | "channelId" | "messageId" | "authorId"> {
  notifiedAt: string;
}

/** The target last, after those before it. The list is in the order of time. */
export function pickForTarget(messages: MessageList, target: PreviewTarget): MessageList | undefined {
  const latest = Date.parse(target.notifiedAt) + NOTIFIED_AT_TOLERANCE_MS;
  const index = messages.findLastIndex((message) =>
    target.messageId
      ? message.id === target.messageId
      : message.authorId === target.authorId && timeOf(message) <= latest,
  );
  return index === -1 ? undefined : messages.slice(Math.max(0, index - MESSAGES_BEFORE), index + 1);
}

export function loadInboxChannelPreviewContext(target: PreviewTarget, signal: AbortSignal) {
  // Among what is held from before, the author's last message may be an older one.
  let mayUseHeld = Boolean(target.messageId);
  function pick(messages: MessageList) {
    const found = mayUseHeld ? pickForTarget(messages, target) : undefined;
    mayUseHeld = true;
    return found;
  }
  const store = channelStore(target.teamId, target.channelId);
  return pageBackTo(store, pick, { maxPages: MAX_CHANNEL_PREVIEW_PAGES, signal });
}
