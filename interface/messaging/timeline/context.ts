import { provided } from "../../base/provided";
import type { AvatarLookup } from "../../kit/mentions/people";
import type { MessageActions } from "../conversation/use-message-actions";
import type { MessageLinkHandling } from "../text/links";

/** Shared by all rows. It doesn't change with messages or typing. */
export interface TimelineContextValue extends Required<MessageLinkHandling> {
  currentUserId: string;
  announcementChannel: boolean;
  /** Here so that a change redraws all times. */
  timeZone: string;
  canManageMessages: boolean;
  memberNames: ReadonlyMap<string, string>;
  memberAvatars: AvatarLookup;
  memberUsernameToUserId: ReadonlyMap<string, string>;
  actions: MessageActions;
  onJumpToMessage: (messageId: string) => void;
  onMentionClick: (userId: string, mention: Element) => void;
}

export const [TimelineContext, useTimeline] = provided<TimelineContextValue>("useTimeline", "Conversation");
