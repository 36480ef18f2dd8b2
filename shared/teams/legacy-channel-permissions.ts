import {
  type Channel,
  type ChannelKind,
  type ChannelPermission,
  type ChannelPermissionGrant,
  type ChannelPermissionOverwrite,
  channelPermissionsForKind,
  defaultChannelPermissionGrantForKind as defaultGrant,
} from "./channels";
import { hasMinTeamRole, type TeamCustomRole, type TeamRole } from "./roles";

/**
 * Combines the permissions of all roles with the older access lists. A single denial is enough to remove a permission.
 * The interface uses the order of the roles instead.
 */
export interface EffectiveChannelPermissionsInput {
  channel: Pick<Channel, "kind" | AccessList> & Partial<Pick<Channel, "permissionOverwrites">>;
  systemRole: TeamRole;
  assignedRoles: readonly (Pick<TeamCustomRole, "defaultChannelGrants"> & {
    roleId: string;
    permissions: { administrator: boolean };
  })[];
  legacyUserListed?: boolean;
  subgroupMember?: boolean;
}
type AccessList = "allowedRoleIds" | "allowedUserIds" | "allowedSubgroupIds";
type Permissions = Set<ChannelPermission>;

export const permissionsForChannelKind = (kind: ChannelKind): ChannelPermission[] => [
  ...channelPermissionsForKind(kind),
];
export const defaultChannelPermissionGrantForKind = (kind: ChannelKind): ChannelPermission[] =>
  defaultGrant(kind).allow;

const ANNOUNCERS: ChannelPermission[] = ["viewChannel", "sendMessages", "sendAttachments", "mentionEveryone"];

export const legacyAllowlistGrantForKind = (kind: ChannelKind): ChannelPermission[] =>
  kind === "announcement" ? [...ANNOUNCERS] : defaultChannelPermissionGrantForKind(kind);

export function applyGrant(allows: Permissions, denies: Permissions, grant: ChannelPermissionGrant): void {
  for (const permission of grant.allow) {
    allows.add(permission);
  }
  for (const permission of grant.deny) {
    denies.add(permission);
  }
}

export function applyOverwritesForRoles(
  allows: Permissions,
  denies: Permissions,
  overwrites: readonly ChannelPermissionOverwrite[],
  roleIds: ReadonlySet<string>,
): void {
  for (const overwrite of overwrites) {
    if (roleIds.has(overwrite.roleId)) {
      applyGrant(allows, denies, overwrite);
    }
  }
}

export const finalizePermissions = (kind: ChannelKind, allows: Permissions, denies: Permissions): Permissions =>
  new Set(channelPermissionsForKind(kind).filter((permission) => allows.has(permission) && !denies.has(permission)));

export const resolveLegacyAnnouncementPermissions = (systemRole: TeamRole): Permissions =>
  new Set(hasMinTeamRole(systemRole, "manager") ? ANNOUNCERS : ["viewChannel"]);

export const resolveLegacySubgroupUserView = ({
  channel,
  legacyUserListed = false,
  subgroupMember = false,
}: {
  channel: Pick<Channel, "allowedUserIds" | "allowedSubgroupIds">;
  legacyUserListed?: boolean;
  subgroupMember?: boolean;
}): boolean =>
  (channel.allowedUserIds.length > 0 && legacyUserListed) || (channel.allowedSubgroupIds.length > 0 && subgroupMember);

export function resolveLegacyAllowlistPermissions(
  input: Pick<EffectiveChannelPermissionsInput, "channel" | "systemRole" | "assignedRoles">,
): Permissions {
  const { kind, allowedRoleIds } = input.channel;
  if (hasMinTeamRole(input.systemRole, "admin")) {
    return new Set(channelPermissionsForKind(kind));
  }
  const isAllowed = input.assignedRoles.some((role) => allowedRoleIds.includes(role.roleId));
  return new Set(isAllowed ? legacyAllowlistGrantForKind(kind) : []);
}

export function resolveEffectiveChannelPermissions(input: EffectiveChannelPermissionsInput): Permissions {
  const { channel, systemRole, assignedRoles } = input;
  const { kind, permissionOverwrites: overwrites = [] } = channel;
  if (hasMinTeamRole(systemRole, "admin") || assignedRoles.some((role) => role.permissions.administrator)) {
    return new Set(channelPermissionsForKind(kind));
  }
  if (overwrites.length > 0) {
    return resolveWithOverwrites(input, overwrites);
  }
  if (channel.allowedRoleIds.length > 0) {
    return resolveLegacyAllowlistPermissions(input);
  }
  if (kind === "announcement") {
    return resolveLegacyAnnouncementPermissions(systemRole);
  }
  const isOpen = channel.allowedSubgroupIds.length === 0 && channel.allowedUserIds.length === 0;
  return new Set(isOpen || resolveLegacySubgroupUserView(input) ? defaultChannelPermissionGrantForKind(kind) : []);
}

function resolveWithOverwrites(
  input: EffectiveChannelPermissionsInput,
  overwrites: readonly ChannelPermissionOverwrite[],
): Permissions {
  const { channel, assignedRoles } = input;
  const allows: Permissions = new Set(defaultChannelPermissionGrantForKind(channel.kind));
  const denies: Permissions = new Set();
  for (const { defaultChannelGrants } of assignedRoles) {
    if (defaultChannelGrants) {
      applyGrant(allows, denies, defaultChannelGrants);
    }
  }
  applyOverwritesForRoles(allows, denies, overwrites, new Set(assignedRoles.map((role) => role.roleId)));
  if (resolveLegacySubgroupUserView(input)) {
    allows.add("viewChannel");
  }
  return finalizePermissions(channel.kind, allows, denies);
}
