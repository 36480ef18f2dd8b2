import type { TeamMember } from "@shared/teams/members";
import { strictTeamRoleSchema, type TeamCustomRole } from "@shared/teams/roles";
import { t } from "../../base/i18n";
import { formatTeamRoleLabel } from "../../core/teams/labels";
import { resolveTeamMemberPrimaryLabel } from "../../core/teams/members/display";
import { filterByQuery } from "../../kit/fields/list-search";
import type { SelectOption } from "../../kit/menus/select-options";

export const ALL_ROLES = "all";
const CUSTOM_PREFIX = "custom:";

export const buildMemberRoleFilterOptions = (assignableRoles: readonly TeamCustomRole[]): SelectOption[] => [
  { value: ALL_ROLES, label: t("All roles") },
  ...strictTeamRoleSchema.options.map((role) => ({ value: role, label: formatTeamRoleLabel(role) })),
  ...assignableRoles.map(({ id, name }) => ({ value: CUSTOM_PREFIX + id, label: name })),
];

const memberMatchesRoleFilter = ({ role, customRoleIds }: TeamMember, filter: string): boolean =>
  filter === ALL_ROLES || filter === role || customRoleIds.some((id) => filter === CUSTOM_PREFIX + id);

export const filterMembersBySearchAndRole = (
  members: readonly TeamMember[],
  search: string,
  roleFilter = ALL_ROLES,
): TeamMember[] =>
  filterByQuery(members, search, (member) => [
    resolveTeamMemberPrimaryLabel(member),
    member.user?.username,
    member.userId,
  ]).filter((member) => memberMatchesRoleFilter(member, roleFilter));
