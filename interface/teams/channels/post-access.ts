import { type Channel, type ChannelPermission, defaultChannelPermissionGrantForKind } from "@shared/teams/channels";
import { resolveEffectiveChannelPermissions } from "@shared/teams/legacy-channel-permissions";
import type { TeamCustomRole } from "@shared/teams/roles";
import { t } from "../../base/i18n";

type Roles = readonly TeamCustomRole[];

type ChannelPostAccess =
  { kind: "everyone" | "admins-and-managers" | "admins" } | { kind: "everyone-except" | "roles"; roleNames: string[] };

/** The text of the "Who can post" cell. If it is a number, the tooltip contains the names. */
export function postLabel(channel: Channel, roles: Roles): { label: string; title?: string } {
  const access = resolveChannelPostAccess(channel, roles);
  switch (access.kind) {
    case "everyone":
      return { label: t("Everyone") };
    case "admins-and-managers":
      return { label: t("Admins and managers") };
    case "admins":
      return { label: t("Admins only") };
    default: {
      const names = joinRoleNames(access.roleNames);
      const label = access.kind === "roles" ? names : t("Everyone but {{roles}}", { roles: names });
      return { label, title: access.roleNames.join(", ") };
    }
  }
}

const joinRoleNames = (names: readonly string[]): string =>
  names.length === 1 ? names.join() : t("{{count}} roles", { count: names.length });

function resolveChannelPostAccess(channel: Channel, roles: Roles): ChannelPostAccess {
  const { kind, allowedRoleIds, permissionOverwrites } = channel;
  const permission = kind === "voice" ? "speak" : "sendMessages";
  if (permissionOverwrites.length === 0) {
    if (kind === "announcement") {
      return { kind: "admins-and-managers" };
    }
    if (allowedRoleIds.length > 0) {
      return only(roles.filter(({ id }) => allowedRoleIds.includes(id)));
    }
    return { kind: defaultChannelPermissionGrantForKind(kind).allow.includes(permission) ? "everyone" : "admins" };
  }
  const everyone = roles.filter(({ isEveryone }) => isEveryone);
  const others = roles.filter(({ isEveryone }) => !isEveryone).sort((a, b) => a.position - b.position);
  const mayPost = (role: TeamCustomRole) => canRolesPost(channel, [...everyone, role], permission);
  if (!canRolesPost(channel, everyone, permission)) {
    return only(others.filter(mayPost));
  }
  const blocked = others.filter((role) => !mayPost(role));
  return blocked.length > 0 ? { kind: "everyone-except", roleNames: namesOf(blocked) } : { kind: "everyone" };
}

const namesOf = (roles: Roles) => roles.map(({ name }) => name);

const only = (roles: Roles): ChannelPostAccess =>
  roles.length > 0 ? { kind: "roles", roleNames: namesOf(roles) } : { kind: "admins" };

/** Only used for this summary: a single denial counts, regardless of the order of the roles. */
const canRolesPost = (channel: Channel, heldRoles: Roles, permission: ChannelPermission): boolean =>
  resolveEffectiveChannelPermissions({
    channel,
    systemRole: "member",
    assignedRoles: heldRoles.map((role) => ({ ...role, roleId: role.id })),
  }).has(permission);
