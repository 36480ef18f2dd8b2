import { channelStore } from "../../messaging/data/channel-store";
import { type MessageList, timeOf } from "../../messaging/data/message-list";
import { pageBackTo } from "../../messaging/data/page-back";
import type { ChannelMessageMeta } from "../model";

const MAX_CHANNEL_PREVIEW_PAGES = 4;
/** A message may be slightly newer than its notification. */
const NOTIFIED_AT_TOLERANCE_MS = 5000;
const MESSAGES_BEFORE = 2;

/** The message to show, by its id. Without an id, it is the author's last message before the notification. */
interface PreviewTarget extends Pick<ChannelMessageMeta, "teamId" | "channelId" | "messageId" | "authorId"> {
  notifiedAt: string;
}

/** The message preceded by earlier ones. `messages` is sorted by time. */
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
  // Without the message's id, cached messages can't be used: the author's last one may be missing.
  let mayUseHeld = Boolean(target.messageId);
  function pick(messages: MessageList) {
    const found = mayUseHeld ? pickForTarget(messages, target) : undefined;
    mayUseHeld = true;
    return found;
  }
  const store = channelStore(target.teamId, target.channelId);
  return pageBackTo(store, pick, { maxPages: MAX_CHANNEL_PREVIEW_PAGES, signal });
}
