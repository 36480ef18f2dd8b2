import { type ContentReportDraft, truncateContentPreview } from "@shared/support/reports";
import type { ChannelMessage } from "@shared/teams/channel-messages";
import type { TeamMember } from "@shared/teams/members";

export const buildTeamMessageReportDraft = (
  { id, text }: Pick<ChannelMessage, "id" | "text">,
  teamId: string,
  channelId: string,
  authorLabel: string,
): ContentReportDraft => ({
  subjectType: "team_message",
  subjectId: id,
  context: {
    teamId,
    channelId,
    messageId: id,
    snapshot: { displayLabel: authorLabel, contentPreview: truncateContentPreview(text) },
  },
});

export const buildUserProfileReportDraft = (
  { userId, user }: Pick<TeamMember, "userId" | "user">,
  displayLabel: string,
): ContentReportDraft => ({
  subjectType: "user_profile",
  subjectId: userId,
  context: { snapshot: { username: user?.username, avatarUrl: user?.avatarUrl ?? null, displayLabel } },
});
