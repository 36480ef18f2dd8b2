import type { ChannelMessage } from "@shared/teams/channel-messages";

/** In the order in which the emojis first occur. */
export const groupMessageReactions = ({ reactions = [] }: ChannelMessage): { emoji: string; userIds: string[] }[] =>
  [...new Set(reactions.map(({ emoji }) => emoji))].map((emoji) => ({
    emoji,
    userIds: reactions.filter((reaction) => reaction.emoji === emoji).map(({ userId }) => userId),
  }));

const indexOfReaction = ({ reactions = [] }: ChannelMessage, userId: string, emoji: string) =>
  reactions.findIndex((reaction) => reaction.userId === userId && reaction.emoji === emoji);

export const userHasReaction = (message: ChannelMessage, userId: string, emoji: string): boolean =>
  indexOfReaction(message, userId, emoji) >= 0;

export function applyReactionToggle(
  message: ChannelMessage,
  emoji: string,
  userId: string,
  shouldRemove: boolean,
): ChannelMessage {
  const { reactions = [] } = message;
  const index = indexOfReaction(message, userId, emoji);
  if (shouldRemove) {
    return index < 0 ? message : { ...message, reactions: reactions.toSpliced(index, 1) };
  }
  const added = { emoji, userId, createdAt: new Date().toISOString() };
  return index < 0 ? { ...message, reactions: [...reactions, added] } : message;
}
