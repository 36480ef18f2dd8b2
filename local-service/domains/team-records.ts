import { dateTime, id } from "@shared/common/fields";
import { teamCallParticipantSchema, teamCallSchema } from "@shared/teams/calls";
import { channelMessageSchema } from "@shared/teams/channel-messages";
import { channelSchema } from "@shared/teams/channels";
import { teamInvitationSchema } from "@shared/teams/invitations";
import { teamJoinRequestSchema } from "@shared/teams/join-requests";
import { teamMemberSchema } from "@shared/teams/members";
import { teamCustomRoleSchema } from "@shared/teams/roles";
import { teamSchema } from "@shared/teams/teams";
import { z } from "zod";
import { Records } from "../records";

const storedMemberSchema = teamMemberSchema.omit({ teamId: true, user: true });
export type StoredMember = z.infer<typeof storedMemberSchema>;

/** A stored team has no fields that depend on who asks or on other records. */
const storedTeamSchema = teamSchema
  .omit({
    memberCount: true,
    callerRole: true,
    rootTeamId: true,
    maxHierarchyDepth: true,
    lastActivityAt: true,
    lastMessage: true,
  })
  .extend({ members: z.array(storedMemberSchema) });
export type Team = z.infer<typeof storedTeamSchema>;

/** A team is stored as a record of the team itself, so that its members are told about changes. */
export const teams = new Records("teams", storedTeamSchema, { missing: "TEAM_NOT_FOUND", event: "team.updated" });

export const deletedTeams = new Records("deleted-teams", z.object({ id }), { missing: "TEAM_NOT_FOUND" });

export const roles = new Records("team-roles", teamCustomRoleSchema, {
  missing: "ROLE_NOT_FOUND",
  event: "team.updated",
});

export const invitations = new Records("team-invitations", teamInvitationSchema.required({ inviteCode: true }), {
  missing: "TEAM_INVITATION_NOT_FOUND",
  event: "team.members.changed",
});

export const joinRequests = new Records("team-join-requests", teamJoinRequestSchema, {
  missing: "TEAM_JOIN_REQUEST_NOT_FOUND",
  event: "team.members.changed",
});

const storedChannelSchema = channelSchema.omit({ unreadCount: true, lastMessage: true });
export type StoredChannel = z.infer<typeof storedChannelSchema>;

export const channels = new Records("channels", storedChannelSchema, {
  missing: "CHANNEL_NOT_FOUND",
  event: "team.channels.changed",
});

const storedMessageSchema = channelMessageSchema.omit({ authorName: true, readBy: true, replyPreview: true });
export type StoredMessage = z.infer<typeof storedMessageSchema>;

export const messages = new Records("channel-messages", storedMessageSchema, {
  missing: "MESSAGE_NOT_FOUND",
  event: "team.messages.changed",
  eventDetails: ({ id: messageId, channelId }) => ({ channelId, messageId }),
  filesOf: ({ attachments, deletedAt }) => (deletedAt ? [] : attachments),
});

/** Up to which message each member has read a channel. */
export const readMarks = new Records(
  "channel-read-marks",
  z.object({ id, userId: id, channelId: id, messageId: id, readAt: dateTime }),
  {
    missing: "NOT_FOUND",
    event: "team.messages.changed",
    eventDetails: ({ channelId }) => ({ channelId }),
  },
);

export const calls = new Records(
  "team-calls",
  teamCallSchema.extend({ participants: z.array(teamCallParticipantSchema) }),
  {
    missing: "CALL_NOT_FOUND",
    event: "team.calls.changed",
    eventDetails: ({ channelId }) => ({ channelId }),
  },
);

export const sprints = new Records("team-sprints", z.object({ id, endsAt: dateTime }), {
  missing: "SPRINT_NOT_FOUND",
});
