import { cutText } from "@shared/common/cut-text";
import type { ChannelMessage, ChannelMessageReplyPreview } from "@shared/teams/channel-messages";

const REPLY_EXCERPT_MAX = 100;
const REPLY_TEXT_MAX = 140;
const PINNED_PREVIEW_MAX = 90;
const REPLY_ATTACHMENT_LABEL = "Attachment";

/** Puts the text on one line. If it is longer than `max`, it is cut to `kept` characters and ends with "…". */
function excerptOf(text: string, max: number, kept = max): string {
  const line = text.replace(/\s+/g, " ").trim();
  return line.length <= max ? line : `${cutText(line, kept).trimEnd()}…`;
}

export const clampReplyText = (text = ""): string => excerptOf(text, REPLY_TEXT_MAX) || REPLY_ATTACHMENT_LABEL;

export const pinnedPreviewText = (text: string): string =>
  excerptOf(text.replace(/[*_`>#~]/g, ""), PINNED_PREVIEW_MAX, PINNED_PREVIEW_MAX - 1);

export const buildChannelMessageReplyPreview = (message: ChannelMessage): ChannelMessageReplyPreview => ({
  messageId: message.id,
  authorId: message.authorId,
  authorName: message.authorName,
  text: excerptOf(message.text, REPLY_EXCERPT_MAX),
  deleted: false,
});

export const buildReplyBannerProps = ({ authorName, text }: ChannelMessage) => ({
  authorName,
  excerpt: excerptOf(text, REPLY_EXCERPT_MAX) || REPLY_ATTACHMENT_LABEL,
});
