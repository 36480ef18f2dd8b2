import {
  CHANNEL_PERMISSIONS,
  type ChannelPermission,
  type ChannelPermissionGrant,
  type ChannelPermissionOverwrite,
} from "@shared/teams/channels";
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

type Grant = ChannelPermissionGrant | undefined;

const changedStates = (seen: Grant, edited: Grant) =>
  CHANNEL_PERMISSIONS.map((permission) => ({ permission, state: getPermissionTriState(edited, permission) })).filter(
    ({ permission, state }) => state !== getPermissionTriState(seen, permission),
  );

/** Does to `stored` what the user did when they turned `seen` into `edited`. What others have set meanwhile stays. */
export const replayGrantEdit = (seen: Grant, edited: Grant, stored: Grant): ChannelPermissionGrant =>
  changedStates(seen, edited).reduce(
    (grant, { permission, state }) => setGrantTriState(grant, permission, state),
    stored ?? { allow: [], deny: [] },
  );

/** Like `replayGrantEdit`, for the permissions of all roles in a channel. */
export function replayOverwriteEdit(
  seen: readonly ChannelPermissionOverwrite[],
  edited: readonly ChannelPermissionOverwrite[],
  stored: readonly ChannelPermissionOverwrite[],
): ChannelPermissionOverwrite[] {
  let result = [...stored];
  for (const roleId of new Set([...seen, ...edited].map((overwrite) => overwrite.roleId))) {
    const [before, after] = [getOverwriteForRole(seen, roleId), getOverwriteForRole(edited, roleId)];
    for (const { permission, state } of changedStates(before, after)) {
      result = setPermissionTriState(result, roleId, permission, state);
    }
  }
  return result;
}
