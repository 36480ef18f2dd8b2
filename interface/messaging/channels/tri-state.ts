import type { ChannelPermission, ChannelPermissionGrant, ChannelPermissionOverwrite } from "@shared/teams/channels";
import { getOverwriteForRole } from "./permissions";

export type PermissionTriState = "inherit" | "allow" | "deny";

export function getPermissionTriState(
  grant: ChannelPermissionGrant | undefined,
  permission: ChannelPermission,
): PermissionTriState {
  if (grant?.deny.includes(permission)) {
    return "deny";
  }
  return grant?.allow.includes(permission) ? "allow" : "inherit";
}

export function setGrantTriState(
  grant: ChannelPermissionGrant | undefined,
  permission: ChannelPermission,
  state: PermissionTriState,
): ChannelPermissionGrant {
  const list = (name: "allow" | "deny") => [
    ...new Set(grant?.[name].filter((other) => other !== permission)),
    ...(state === name ? [permission] : []),
  ];
  return { allow: list("allow"), deny: list("deny") };
}

/** Moves the role's entry to the end of the list, or removes it if nothing is set. */
export function setPermissionTriState(
  overwrites: readonly ChannelPermissionOverwrite[],
  roleId: string,
  permission: ChannelPermission,
  state: PermissionTriState,
): ChannelPermissionOverwrite[] {
  const grant = setGrantTriState(getOverwriteForRole(overwrites, roleId), permission, state);
  const others = overwrites.filter((overwrite) => overwrite.roleId !== roleId);
  return grant.allow.length + grant.deny.length > 0 ? [...others, { roleId, ...grant }] : others;
}
