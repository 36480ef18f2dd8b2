import { createResource, useResource } from "../../data/resource";
import type { ChannelStore } from "./channel-store";
import type { MessageList } from "./message-list";

type OfChannel = Pick<ChannelStore, "teamId" | "channelId">;

/** There is no event for pinned messages. Others' changes appear when the list is next loaded. */
export const pinnedMessages = createResource<OfChannel, MessageList>({
  keyOf: ({ teamId, channelId }) => `${teamId}:${channelId}`,
  teamOf: ({ teamId }) => teamId,
  initial: [],
  read: async ({ teamId, channelId }) => (await window.teams.listPinnedChannelMessages(teamId, channelId)).messages,
});

export const useChannelPinnedMessages = (channel: OfChannel | null) => useResource(pinnedMessages, channel);
