import type { TeamCustomRole, TeamRole } from "@shared/teams/roles";
import { formatTeamRoleLabel } from "../labels";

export const MEMBER_ROLE_CHIP_LIMIT = 2;

/** The built-in role comes first. If the team's roles aren't loaded, custom ones are only counted. */
export function memberRoleLabels(
  role: TeamRole,
  customRoleIds: readonly string[],
  customRoles: readonly Pick<TeamCustomRole, "id" | "name">[] = [],
): string[] {
  const custom =
    customRoles.length === 0 && customRoleIds.length > 0
      ? [`+${customRoleIds.length}`]
      : customRoleIds.flatMap((roleId) => customRoles.find(({ id }) => id === roleId)?.name ?? []);
  return [formatTeamRoleLabel(role), ...custom];
}

export const visibleMemberRoleLabels = (labels: readonly string[], maxVisible = MEMBER_ROLE_CHIP_LIMIT) => ({
  visible: labels.slice(0, maxVisible),
  overflow: Math.max(0, labels.length - maxVisible),
});

export function formatMemberRoleSummary(labels: readonly string[], maxVisible = MEMBER_ROLE_CHIP_LIMIT): string {
  const { visible, overflow } = visibleMemberRoleLabels(labels, maxVisible);
  return visible.join(", ") + (overflow > 0 ? ` +${overflow}` : "");
}
