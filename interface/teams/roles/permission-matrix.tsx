import { msg } from "@shared/i18n/msg";
import { type ChannelKind, type ChannelPermission, guestChannelPermissionNames } from "@shared/teams/channels";
import { resolveEffectiveChannelPermissions } from "@shared/teams/legacy-channel-permissions";
import { canInvite, canManageChannels, canManageTeamSettings, type TeamRole } from "@shared/teams/roles";
import { useTranslation } from "../../base/i18n";
import { formatTeamRoleLabel } from "../../core/teams/labels";
import { RdIcon } from "../../kit/rd-icon";
import "./permission-matrix.css";

/** The permission in a channel without its own settings. Guests are assumed to have "comment" access. */
const channelGrant =
  (kind: ChannelKind, ...permissions: ChannelPermission[]) =>
  (systemRole: TeamRole): boolean => {
    const channel = { kind, allowedRoleIds: [], allowedUserIds: [], allowedSubgroupIds: [] };
    const held =
      systemRole === "guest"
        ? new Set(guestChannelPermissionNames("comment"))
        : resolveEffectiveChannelPermissions({ channel, systemRole, assignedRoles: [] });
    return permissions.every((permission) => held.has(permission));
  };

const ROLE_MATRIX_ROLES: readonly TeamRole[] = ["admin", "manager", "member", "guest"];

interface MatrixRow {
  label: string;
  hint?: string;
  holds: (role: TeamRole) => boolean;
}

const ROLE_MATRIX_ROWS: Readonly<Record<string, readonly MatrixRow[]>> = {
  Messages: [
    { label: msg("View channels"), holds: channelGrant("text", "viewChannel") },
    { label: msg("Send messages and reactions"), holds: channelGrant("text", "sendMessages", "addReactions") },
    { label: msg("Upload files"), holds: channelGrant("text", "sendAttachments") },
    { label: msg("Mention @everyone"), holds: channelGrant("text", "mentionEveryone") },
    { label: msg("Delete other people's messages"), holds: channelGrant("text", "manageMessages") },
  ],
  Voice: [
    { label: msg("Join voice and speak"), holds: channelGrant("voice", "connectVoice", "speak") },
    { label: msg("Use video and share screen"), holds: channelGrant("voice", "useVideo") },
  ],
  Team: [
    {
      label: msg("Invite people", { context: "permission" }),
      hint: msg("Only to roles below their own"),
      holds: canInvite,
    },
    { label: msg("Create and edit channels"), holds: canManageChannels },
    { label: msg("Change members' roles"), holds: canManageTeamSettings },
  ],
};

/** Shows what the built-in roles may do, which is the same in every team. */
export function PermissionMatrix() {
  const { t } = useTranslation();
  return (
    <div className="matrix-frame">
      <table className="matrix" aria-label={t("Role permissions")}>
        <thead>
          <tr>
            <th scope="col">{t("Permission")}</th>
            {ROLE_MATRIX_ROLES.map((role) => (
              <th key={role} scope="col">
                {formatTeamRoleLabel(role)}
              </th>
            ))}
          </tr>
        </thead>
        {Object.entries(ROLE_MATRIX_ROWS).map(([group, rows]) => (
          <tbody key={group}>
            <tr className="matrix__group">
              <th scope="rowgroup" colSpan={ROLE_MATRIX_ROLES.length + 1}>
                {group}
              </th>
            </tr>
            {rows.map((row) => (
              <PermissionMatrixRow key={row.label} {...row} />
            ))}
          </tbody>
        ))}
      </table>
    </div>
  );
}

function PermissionMatrixRow({ label, hint, holds }: MatrixRow) {
  const { t } = useTranslation();
  return (
    <tr>
      <th scope="row">
        {t(label, { context: "permission" })} {hint && <small>{t(hint)}</small>}
      </th>
      {ROLE_MATRIX_ROLES.map((role) => (
        <td
          key={role}
          className={holds(role) ? "is-on" : undefined}
          aria-label={`${formatTeamRoleLabel(role)}: ${holds(role) ? t("allowed") : t("not allowed")}`}
        >
          <RdIcon name={holds(role) ? "check" : "minus"} size="sm" />
        </td>
      ))}
    </tr>
  );
}
