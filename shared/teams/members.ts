import { z } from "zod";
import { userProfileSchema } from "../account/profile";
import { dateTime, id, nullishDefault } from "../common/fields";
import { type GuestChannelAccess, guestChannelAccessSchema } from "./channels";
import { strictTeamRoleSchema, teamRoleSchema } from "./roles";

const idsOrNone = z.preprocess(nullishDefault([]), z.array(id));

/** What a guest has access to. */
export const teamGuestGrantsSchema = z.object({
  channelIds: idsOrNone,
  taskIds: idsOrNone,
  projectIds: idsOrNone,
  channelAccess: z.preprocess(nullishDefault("comment"), guestChannelAccessSchema),
});
export type TeamGuestGrants = z.infer<typeof teamGuestGrantsSchema>;

/** Requests always contain all grants. */
export const teamGuestGrantsRequestSchema = z.object({
  channelIds: z.array(id),
  taskIds: z.array(id),
  projectIds: z.array(id),
  channelAccess: guestChannelAccessSchema.default("comment"),
});

export const teamGuestGrantsResponseSchema = z.object({
  userId: id,
  teamId: id,
  guestGrants: teamGuestGrantsSchema,
});

export const emptyTeamGuestGrants = (channelAccess: GuestChannelAccess): TeamGuestGrants => ({
  channelIds: [],
  taskIds: [],
  projectIds: [],
  channelAccess,
});

export const guestGrantsAreNonEmpty = (grants: TeamGuestGrants): boolean =>
  grants.channelIds.length + grants.taskIds.length + grants.projectIds.length > 0;

/** What other members see of a user. */
export const teamMemberUserSchema = userProfileSchema.pick({
  id: true,
  username: true,
  displayName: true,
  avatarUrl: true,
});
export type TeamMemberUser = z.infer<typeof teamMemberUserSchema>;

export const teamMemberSchema = z.object({
  id,
  teamId: id,
  userId: id,
  role: teamRoleSchema,
  customRoleIds: idsOrNone,
  guestGrants: teamGuestGrantsSchema.nullish(),
  joinedAt: dateTime,
  /** If the member was made the owner from a parent team: by whom, and from which team. */
  appointedByUserId: id.nullish(),
  appointedFromTeamId: id.nullish(),
  user: teamMemberUserSchema.optional(),
});
export type TeamMember = z.infer<typeof teamMemberSchema>;

export const teamMemberListResponseSchema = z.object({ members: z.array(teamMemberSchema) });

export const updateTeamMemberRequestSchema = z.object({
  role: strictTeamRoleSchema,
  guestGrants: teamGuestGrantsRequestSchema.optional(),
});

export const addTeamMemberRequestSchema = updateTeamMemberRequestSchema.partial().extend({ userId: id });
