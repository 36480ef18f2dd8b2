import { z } from "zod";
import { color, dateTime, id, position, text } from "../common/fields";
import { optionalChannelPermissionGrantSchema } from "./channels";

/** For requests. Use `teamRoleSchema` for answers. */
export const strictTeamRoleSchema = z.enum(["owner", "admin", "manager", "member", "guest"]);

/** Older answers of the service contain "moderator" instead of "manager". */
export const teamRoleSchema = z.preprocess((role) => (role === "moderator" ? "manager" : role), strictTeamRoleSchema);
export type TeamRole = z.infer<typeof teamRoleSchema>;

export const TEAM_ROLE_RANK: Readonly<Record<TeamRole, number>> = {
  owner: 4,
  admin: 3,
  manager: 2,
  member: 1,
  guest: 0,
};

type MaybeRole = TeamRole | null | undefined;

const ranks = new Map<unknown, number>(Object.entries(TEAM_ROLE_RANK));

/** NaN without a role, so that all comparisons are false. */
const rankOf = (role: MaybeRole): number => ranks.get(role) ?? Number.NaN;

export const hasMinTeamRole = (callerRole: MaybeRole, minRole: TeamRole): boolean =>
  rankOf(callerRole) >= rankOf(minRole);

export const isTeamGuest = (role: MaybeRole): boolean => role === "guest";
export const canInvite = (role: MaybeRole): boolean => hasMinTeamRole(role, "manager");
export const canManageChannels = (role: MaybeRole): boolean => hasMinTeamRole(role, "manager");
export const canManageTeamSettings = (role: MaybeRole): boolean => hasMinTeamRole(role, "admin");

/** Owners and admins can change the roles of members with a lower role. */
export const canManageRole = (callerRole: MaybeRole, targetRole: MaybeRole): boolean =>
  canManageTeamSettings(callerRole) && rankOf(callerRole) > rankOf(targetRole);

export const canAppointSubtreeOwner = (role: MaybeRole, hasTeamsBelow: boolean): boolean =>
  role === "owner" && hasTeamsBelow;

interface Membership {
  role: TeamRole;
  appointedFromTeamId?: string | null | undefined;
}

/** The owner's role can only be changed by transferring the team or appointing another owner. */
export const canModifyMemberRole = (
  member: Membership,
  canManageByRank: boolean,
  viewerIsAncestorOwner: boolean,
): boolean => member.role !== "owner" && (canManageByRank || viewerIsAncestorOwner);

/** The owner can only be removed by an owner of a parent team. */
export const canRemoveMember = (
  member: Membership,
  canManageByRank: boolean,
  viewerIsAncestorOwner: boolean,
): boolean => viewerIsAncestorOwner || (member.role !== "owner" && canManageByRank);

export const isProtectedAppointedOwner = (member: Membership): boolean =>
  member.role === "owner" && Boolean(member.appointedFromTeamId);

const permissionFlags = {
  administrator: z.boolean(),
  manageChannels: z.boolean(),
  manageMembers: z.boolean(),
  manageRoles: z.boolean(),
  manageTeam: z.boolean(),
};

export const teamCustomRolePermissionsSchema = z.object({
  ...permissionFlags,
  administrator: z
    .boolean()
    .nullish()
    .transform((isAdministrator) => isAdministrator ?? false),
});

export const teamCustomRoleSchema = z.object({
  id,
  teamId: id,
  name: z.string(),
  color: z.string(),
  position: z.int(),
  permissions: teamCustomRolePermissionsSchema,
  defaultChannelGrants: optionalChannelPermissionGrantSchema,
  /** Marks the role that all members have. */
  isEveryone: z.boolean(),
  createdAt: dateTime,
  updatedAt: dateTime,
});
export type TeamCustomRole = z.infer<typeof teamCustomRoleSchema>;

export const teamCustomRoleListResponseSchema = z.object({ roles: z.array(teamCustomRoleSchema) });

const assignable = <Entry extends z.ZodType>(entry: Entry) =>
  z.object({ admin: entry, manager: entry, member: entry, guest: entry });

/** The permissions of each built-in role in the team. */
export const teamRolePermissionsSchema = assignable(teamCustomRolePermissionsSchema);
export const teamRolePermissionsResponseSchema = z.object({ permissions: teamRolePermissionsSchema });

export const teamRolePermissionsPatchEntrySchema = z.object(permissionFlags).partial();
export const teamRolePermissionsPatchSchema = assignable(teamRolePermissionsPatchEntrySchema).partial();

const name = text(1, 80);

export const createTeamCustomRoleRequestSchema = z.object({
  name,
  color,
  position: position.optional(),
  permissions: teamCustomRolePermissionsSchema,
  defaultChannelGrants: optionalChannelPermissionGrantSchema,
});

/** If the channel grants are missing, the stored ones are kept. To remove them all, send two empty lists. */
export const updateTeamCustomRoleRequestSchema = createTeamCustomRoleRequestSchema.partial();

export const setMemberCustomRolesRequestSchema = z.object({ roleIds: z.array(id) });
