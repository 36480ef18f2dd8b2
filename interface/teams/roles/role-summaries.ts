import { msg } from "@shared/i18n/msg";
import { CHANNEL_PERMISSION_LABELS } from "@shared/teams/channels";
import type { TeamMember } from "@shared/teams/members";
import type { TeamCustomRole } from "@shared/teams/roles";
import { t } from "../../base/i18n";

type RoleFlag = keyof TeamCustomRole["permissions"];

export const PERMISSION_COPY: Readonly<Record<RoleFlag, { label: string; description: string }>> = {
  administrator: { label: msg("Administrator"), description: msg("Holds every permission, in every channel.") },
  manageChannels: { label: msg("Manage channels"), description: msg("Create, edit and delete channels.") },
  manageMembers: { label: msg("Manage members"), description: msg("Invite and remove people.") },
  manageRoles: { label: msg("Manage roles"), description: msg("Create roles and give them to members.") },
  manageTeam: { label: msg("Manage team"), description: msg("Change the team’s name and settings.") },
};

export const ROLE_PERMISSION_GROUPS: readonly { label: string; flags: readonly RoleFlag[] }[] = [
  { label: msg("General"), flags: ["administrator"] },
  { label: msg("Management"), flags: ["manageChannels", "manageMembers", "manageRoles", "manageTeam"] },
];

const SCOPE_PREVIEW_LIMIT = 2;

export const formatRolePermissions = ({ permissions }: TeamCustomRole): string =>
  ROLE_PERMISSION_GROUPS.flatMap(({ flags }) => flags)
    .filter((flag) => permissions[flag])
    .map((flag) => t(PERMISSION_COPY[flag].label))
    .join(", ") || t("None");

export function formatRoleScope({ isEveryone, permissions, defaultChannelGrants }: TeamCustomRole): string {
  const { allow = [], deny = [] } = defaultChannelGrants ?? {};
  if (isEveryone || permissions.administrator) {
    return t("All channels");
  }
  if (allow.length === 0) {
    return deny.length === 0 ? t("Inherit defaults") : "Restricted";
  }
  const labels = allow.slice(0, SCOPE_PREVIEW_LIMIT).map((permission) => CHANNEL_PERMISSION_LABELS[permission]);
  return labels.join(", ") + (allow.length > labels.length ? ` +${allow.length - labels.length}` : "");
}

export const countMembersWithCustomRole = (
  members: readonly TeamMember[],
  { id, isEveryone }: TeamCustomRole,
): number => (isEveryone ? members.length : members.filter(({ customRoleIds }) => customRoleIds.includes(id)).length);

export const memberCountLabel = (count: number): string =>
  count === 1 ? t("1 member") : t("{{count}} members", { count });
