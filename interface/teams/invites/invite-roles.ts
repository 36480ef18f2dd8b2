import { TEAM_ROLE_RANK, type TeamCustomRole, type TeamRole } from "@shared/teams/roles";
import { t } from "../../base/i18n";
import { formatTeamRoleLabel } from "../../core/teams/labels";
import type { SelectOptionGroup } from "../../kit/menus/select-options";

const SYSTEM_PREFIX = "system:";
const CUSTOM_PREFIX = "custom:";
const INVITE_SYSTEM_ROLES: readonly TeamRole[] = ["guest", "member", "manager", "admin"];

const assignableSystemRoles = (callerRole: TeamRole) =>
  INVITE_SYSTEM_ROLES.filter((role) => TEAM_ROLE_RANK[role] < TEAM_ROLE_RANK[callerRole]);

const offeredCustomRoles = (customRoles: readonly TeamCustomRole[]) =>
  customRoles.filter(({ isEveryone }) => !isEveryone).sort((a, b) => a.position - b.position);

export const parseInviteRoleValue = (value: string): { role: TeamRole; customRoleIds: string[] } => ({
  role: INVITE_SYSTEM_ROLES.find((role) => value === SYSTEM_PREFIX + role) ?? "member",
  customRoleIds: value.startsWith(CUSTOM_PREFIX) ? [value.slice(CUSTOM_PREFIX.length)] : [],
});

export function defaultInviteRoleValue(customRoles: readonly TeamCustomRole[], callerRole: TeamRole): string {
  const [firstCustom] = offeredCustomRoles(customRoles);
  const assignable = assignableSystemRoles(callerRole);
  return firstCustom
    ? CUSTOM_PREFIX + firstCustom.id
    : SYSTEM_PREFIX + (assignable.includes("member") ? "member" : (assignable[0] ?? "member"));
}

export const inviteRoleGroups = (customRoles: readonly TeamCustomRole[], callerRole: TeamRole): SelectOptionGroup[] =>
  [
    {
      label: t("Team roles"),
      options: offeredCustomRoles(customRoles).map(({ id, name }) => ({ value: CUSTOM_PREFIX + id, label: name })),
    },
    {
      label: t("Permission level"),
      options: assignableSystemRoles(callerRole).map((role) => ({
        value: SYSTEM_PREFIX + role,
        label: formatTeamRoleLabel(role),
      })),
    },
  ].filter(({ options }) => options.length > 0);
