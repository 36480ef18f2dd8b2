import { msg } from "@shared/i18n/msg";
import { CHANNEL_PERMISSION_LABELS, type ChannelPermission, type ChannelPermissionGrant } from "@shared/teams/channels";
import { useTranslation } from "../../base/i18n";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { getPermissionTriState, type PermissionTriState } from "./tri-state";
import "./permission-matrix.css";

const CHANNEL_PERMISSION_TRI_STATE_ORDER = ["inherit", "allow", "deny"] as const;
const CHANNEL_PERMISSION_TRI_STATE_LABELS = { inherit: msg("Inherit"), allow: msg("Allow"), deny: msg("Deny") };

interface ChannelPermissionMatrixProps {
  ariaLabel: string;
  permissions: readonly ChannelPermission[];
  /** The role's permissions in one channel, or its defaults for all channels. */
  grant: ChannelPermissionGrant | undefined;
  labelOf?: (permission: ChannelPermission) => string;
  inheritTooltipOf: (permission: ChannelPermission) => string | undefined;
  onChange: (permission: ChannelPermission, state: PermissionTriState) => void;
}

/** Lets the user choose "Inherit", "Allow" or "Deny" for each permission. */
export function ChannelPermissionMatrix({
  ariaLabel,
  permissions,
  grant,
  labelOf = (permission) => CHANNEL_PERMISSION_LABELS[permission],
  inheritTooltipOf,
  onChange,
}: ChannelPermissionMatrixProps) {
  const { t } = useTranslation();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
    <div role="group" aria-label={ariaLabel}>
      {permissions.map((permission) => {
        const value = getPermissionTriState(grant, permission);
        return (
          <div key={permission} className={`tri-state tri-state--${value}`}>
            <span>{labelOf(permission)}</span>
            <SegmentedControl
              ariaLabel={t("{{permission}} access", { permission: labelOf(permission) })}
              value={value}
              options={CHANNEL_PERMISSION_TRI_STATE_ORDER.map((state) => ({
                value: state,
                label: t(CHANNEL_PERMISSION_TRI_STATE_LABELS[state]),
                title: state === "inherit" ? inheritTooltipOf(permission) : undefined,
              }))}
              onChange={(state) => state !== value && onChange(permission, state)}
            />
          </div>
        );
      })}
    </div>
  );
}
