import type { TeamMember } from "@shared/teams/members";
import {
  canManageRole,
  canManageTeamSettings,
  canModifyMemberRole,
  canRemoveMember,
  type TeamCustomRole,
  type TeamRole,
} from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { t } from "../../base/i18n";
import { formatMemberRoleSummary, memberRoleLabels } from "../../core/teams/members/role-labels";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";

/** The user who sees the list of members. */
export interface MembersViewer {
  userId: string | undefined;
  callerRole: TeamRole;
  isAncestorOwner: boolean;
  /** The team's custom roles, except the one that everyone has. */
  assignableRoles: readonly TeamCustomRole[];
}

export type MemberAction = "roles" | "replace" | "transfer" | "guest-access" | "remove" | "leave" | "report" | "block";

export const resolveViewerIsAncestorOwner = (ancestorTeams: readonly Team[]): boolean =>
  ancestorTeams.some(({ callerRole }) => callerRole === "owner");

export const memberLabel = ({ user }: TeamMember): string => user?.username || t("Member");

export function resolveMemberRights(member: TeamMember, { callerRole, isAncestorOwner }: MembersViewer) {
  const outranks = canManageRole(callerRole, member.role);
  return {
    canModify: canModifyMemberRole(member, outranks, isAncestorOwner),
    canRemove: canRemoveMember(member, outranks, isAncestorOwner),
    canManageCustomRoles: canManageTeamSettings(callerRole) && member.role !== "owner",
  };
}

/** The entries in their order. There is at least one for every member. */
export function memberMenuItems(
  member: TeamMember,
  viewer: MembersViewer,
  run: (action: MemberAction) => void,
): ContextMenuItem[] {
  const { canModify, canRemove, canManageCustomRoles } = resolveMemberRights(member, viewer);
  const { assignableRoles } = viewer;
  const isSelf = member.userId === viewer.userId;
  const isOwner = member.role === "owner";
  const isGuest = member.role === "guest";
  const item = (id: MemberAction, label: string, look: { note?: string; destructive?: boolean } = {}) => ({
    id,
    label,
    onSelect: () => run(id),
    ...look,
  });
  const note = formatMemberRoleSummary(memberRoleLabels(member.role, member.customRoleIds, assignableRoles));
  const items: (ContextMenuItem | false)[] = [
    (canModify || (canManageCustomRoles && assignableRoles.length > 0)) && item("roles", t("Change roles"), { note }),
    { id: "after-roles", separator: true },
    canRemove && isOwner && item("replace", t("Replace owner")),
    isSelf && isOwner && item("transfer", t("Transfer ownership…")),
    canModify && isGuest && item("guest-access", t("Manage guest access")),
    canRemove && !isOwner && item("remove", isGuest ? t("Remove guest") : t("Remove member"), { destructive: true }),
    isSelf && !isOwner && item("leave", t("Leave team"), { destructive: true }),
    { id: "before-safety", separator: true },
    !isSelf && item("report", t("Report user")),
    !isSelf && item("block", t("Block user")),
  ];
  return items.filter((entry) => entry !== false);
}
