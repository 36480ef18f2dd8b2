import type { ChannelMessageLink } from "@shared/links/channel-message-link";
import type { Channel } from "@shared/teams/channels";
import type { TeamMember } from "@shared/teams/members";
import { resolveUserPrimaryLabel } from "@shared/teams/people";
import { useCallback, useMemo } from "react";
import { useAuth } from "../../auth/auth-context";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useLatest } from "../../base/use-latest";
import { isAnnouncementChannel } from "../../core/teams/channels/kinds";
import { buildMemberUsernameToUserIdMap } from "../../core/teams/members/display";
import { useMentionCard } from "../../core/teams/members/mention-card";
import { useTeamPage } from "../../core/teams/page-context";
import { useTimeZone } from "../../kit/dates/use-time-zone";
import { buildMentionAvatarLookup, teamMembersToMentionUsers } from "../../kit/mentions/people";
import { resolveMemberChannelPermissions } from "../channels/permissions";
import { useChannelMember } from "../channels/use-channel-member";
import { channelStore } from "../data/channel-store";
import { useTeamMessagesComposer } from "../data/use-composer";
import type { TimelineContextValue } from "../timeline/context";
import { useTeamMessageActions } from "./use-message-actions";
import { useMessageJump } from "./use-message-jump";
import { useChannelUnreadTracking } from "./use-unread-tracking";

/**
 * Where the conversation is shown. "voice" is the chat beside a call: it has no read marks, no divider, no prompts and
 * no managing, and it shows usernames.
 */
type ConversationHost = "messages" | "voice";

export type ConversationModel = ReturnType<typeof useConversation>;

/** A channel of a team's page with all its actions. Render it with `Conversation`. */
export function useConversation(channel: Channel, host: ConversationHost) {
  const { user } = useAuth();
  const { team, members } = useTeamPage();
  const inTab = host === "messages";
  const store = channelStore(team.id, channel.id);
  const currentUserId = user?.id ?? "";

  const permissions = resolveMemberChannelPermissions({ channel, ...useChannelMember() });
  const canPost = !inTab || permissions.has("sendMessages");
  const canManageMessages = inTab && permissions.has("manageMessages");
  const announcementChannel = isAnnouncementChannel(channel);
  const rights = useMemo(
    () => ({ currentUserId, announcementChannel, canManageMessages }),
    [currentUserId, announcementChannel, canManageMessages],
  );

  const author = { id: currentUserId, name: user ? resolveUserPrimaryLabel(user.displayName, user.username) : "" };
  const composer = useTeamMessagesComposer({ store, author, canPost });
  const unread = useChannelUnreadTracking(store);
  const messageActions = useTeamMessageActions({
    ...rights,
    store,
    composer,
    markUnreadBefore: unread.markUnreadBefore,
  });
  const mentionCard = useMentionCard();
  const people = useMemo(() => lookUpMembers(members, host), [members, host]);

  const jump = useMessageJump(store);
  const { focusMessage } = jump;
  const writeAddress = useAddressWriter();
  const latestStore = useLatest(store);
  const onMessageLinkClick = useCallback(
    ({ teamId, channelId, messageId, href }: ChannelMessageLink) => {
      if (teamId !== latestStore.current.teamId) {
        writeAddress(() => href, { push: { state: null } });
      } else if (channelId === latestStore.current.channelId) {
        void focusMessage(messageId);
      } else {
        writeAddress(({ params }) => withParams(params, { tab: "messages", channel: channelId, message: messageId }));
      }
    },
    [latestStore, writeAddress, focusMessage],
  );

  const { actions } = messageActions;
  const { onMentionClick } = mentionCard;
  const timeZone = useTimeZone();
  const timeline = useMemo<TimelineContextValue>(
    () => ({
      ...rights,
      ...people,
      timeZone,
      actions,
      onMentionClick,
      onMessageLinkClick,
      onJumpToMessage: focusMessage,
      authorOf: (messageId) => store.confirmed().find(({ id }) => id === messageId)?.authorName,
    }),
    [rights, people, timeZone, actions, onMentionClick, onMessageLinkClick, focusMessage, store],
  );

  return {
    channel,
    inTab,
    store,
    canPost,
    canAttach: permissions.has("sendAttachments"),
    composer,
    unread,
    messageActions,
    mentionCard,
    mentionScopeUsers: people.mentionScopeUsers,
    timeline,
    ...jump,
  };
}

function lookUpMembers(members: readonly TeamMember[], host: ConversationHost) {
  const nameOf = ({ user, userId }: TeamMember) =>
    user?.username ? resolveUserPrimaryLabel(host === "voice" ? null : user.displayName, user.username) : userId;
  return {
    memberNames: new Map(members.map((member) => [member.userId, nameOf(member)])),
    memberAvatars: buildMentionAvatarLookup(members),
    memberUsernameToUserId: buildMemberUsernameToUserIdMap(members),
    mentionScopeUsers: teamMembersToMentionUsers(members),
  };
}
