import { z } from "zod";
import { color, dateTime, id, position, text } from "../common/fields";
import { optionalChannelPermissionGrantSchema } from "./channels";

/** As requests name it. Answers are read with `teamRoleSchema`. */
export const strictTeamRoleSchema = z.enum(["owner", "admin", "manager", "member", "guest"]);

/** Older answers of the service still say "moderator" for a manager. */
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

/** Without a role there is no rank, and no comparison with it holds. */
const rankOf = (role: MaybeRole): number => ranks.get(role) ?? Number.NaN;

export const hasMinTeamRole = (callerRole: MaybeRole, minRole: TeamRole): boolean =>
  rankOf(callerRole) >= rankOf(minRole);

export const isTeamGuest = (role: MaybeRole): boolean => role === "guest";
export const canInvite = (role: MaybeRole): boolean => hasMinTeamRole(role, "manager");
export const canManageChannels = (role: MaybeRole): boolean => hasMinTeamRole(role, "manager");
export const canManageTeamSettings = (role: MaybeRole): boolean => hasMinTeamRole(role, "admin");

/** Owners and admins change the roles of those below them. */
export const canManageRole = (callerRole: MaybeRole, targetRole: MaybeRole): boolean =>
  canManageTeamSettings(callerRole) && rankOf(callerRole) > rankOf(targetRole);

export const canAppointSubtreeOwner = (role: MaybeRole, hasTeamsBelow: boolean): boolean =>
  role === "owner" && hasTeamsBelow;

interface Membership {
  role: TeamRole;
  appointedFromTeamId?: string | null | undefined;
}

/** An owner's role changes only by a transfer or an appointment. */
export const canModifyMemberRole = (
  member: Membership,
  canManageByRank: boolean,
  viewerIsAncestorOwner: boolean,
): boolean => member.role !== "owner" && (canManageByRank || viewerIsAncestorOwner);

/** An owner can only be replaced, and only from a team above. */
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
  /** The role that every member holds without being given it. */
  isEveryone: z.boolean(),
  createdAt: dateTime,
  updatedAt: dateTime,
});
export type TeamCustomRole = z.infer<typeof teamCustomRoleSchema>;

export const teamCustomRoleListResponseSchema = z.object({ roles: z.array(teamCustomRoleSchema) });

const assignable = <Entry extends z.ZodType>(entry: Entry) =>
  z.object({ admin: entry, manager: entry, member: entry, guest: entry });

/** What each built-in role may do in the team as a whole. */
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

/** Role grants left out stay as they are: taking them all away sends two empty lists. */
export const updateTeamCustomRoleRequestSchema = createTeamCustomRoleRequestSchema.partial();

export const setMemberCustomRolesRequestSchema = z.object({ roleIds: z.array(id) });
