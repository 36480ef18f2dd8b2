import { z } from "zod";
import { count, dateTime, id, text } from "../common/fields";
import { limitQuerySchema } from "../common/paging";
import { mentionSchema } from "../common/sharing";
import { fileAttachmentSchema } from "../files/attachments";
import { externalAttachmentSchema } from "../productivity/task-links";

export const channelMessageReadSchema = z.object({ userId: id, readAt: dateTime });

const emoji = text(1, 32);

export const channelMessageReactionSchema = z.object({ emoji, userId: id, createdAt: dateTime });
export type ChannelMessageReaction = z.infer<typeof channelMessageReactionSchema>;

/** The message that a reply refers to. If that was deleted, usually only `deleted` is set. */
export const channelMessageReplyPreviewSchema = z.object({
  messageId: id,
  authorId: id.optional(),
  authorName: z.string().optional(),
  text: z.string().optional(),
  deleted: z.boolean(),
});
export type ChannelMessageReplyPreview = z.infer<typeof channelMessageReplyPreviewSchema>;

export const channelMessageSchema = z.object({
  id,
  channelId: id,
  authorId: id,
  authorName: z.string(),
  text: z.string(),
  mentions: z.array(mentionSchema).default([]),
  createdAt: dateTime,
  editedAt: dateTime.nullish(),
  /** Only set for messages that this client is sending. */
  deliveryStatus: z.enum(["pending", "sent", "failed"]).optional(),
  readBy: z.array(channelMessageReadSchema).optional(),
  reactions: z.array(channelMessageReactionSchema).optional(),
  replyToMessageId: id.optional(),
  replyPreview: channelMessageReplyPreviewSchema.optional(),
  attachments: z.array(fileAttachmentSchema).default([]),
  driveLinks: z.array(externalAttachmentSchema).default([]),
  deletedAt: dateTime.nullish(),
  pinnedAt: dateTime.nullish(),
});
export type ChannelMessage = z.infer<typeof channelMessageSchema>;

export const channelMessageListResponseSchema = z.object({ messages: z.array(channelMessageSchema) });
export const channelMessagePinListResponseSchema = channelMessageListResponseSchema;

export const channelMessageSearchHitSchema = z.object({
  message: channelMessageSchema,
  snippet: z.string().optional(),
});
export type ChannelMessageSearchHit = z.infer<typeof channelMessageSearchHitSchema>;

export const channelMessageSearchResponseSchema = z.object({
  hits: z.array(channelMessageSearchHitSchema),
  nextCursor: z.string().nullish(),
});

export const markChannelMessageReadResponseSchema = z.object({ readCount: count });

export const CHANNEL_MESSAGE_TEXT_MAX = 5000;

/** The text may be empty, because files and drive links are added after the message was created. */
export const createChannelMessageRequestSchema = z.object({
  text: text(0, CHANNEL_MESSAGE_TEXT_MAX).default(""),
  replyToMessageId: id.optional(),
});

export const updateChannelMessageRequestSchema = z.object({ text: text(1, CHANNEL_MESSAGE_TEXT_MAX) });

/** The emoji, as the body for adding a reaction and as the query for removing it. */
export const channelMessageReactionRequestSchema = z.object({ emoji });

export const listChannelMessagesQuerySchema = z.object({
  limit: limitQuerySchema(50, 100),
  before: id.optional(),
});

export const markChannelMessageReadRequestSchema = z.object({ upToMessageId: id.optional() });

export const searchChannelMessagesQuerySchema = z.object({
  q: text(1, 200),
  limit: limitQuerySchema(20, 50),
  cursor: id.optional(),
});
