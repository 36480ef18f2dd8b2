import { canManageTeamSettings, type TeamCustomRole } from "@shared/teams/roles";
import { useId } from "react";
import { useTranslation } from "../../base/i18n";
import { useTeamPage } from "../../core/teams/page-context";
import { TeamSettingsPanelHeader } from "../../core/teams/settings/panel-header";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { FormAlert } from "../../kit/fields/form-alert";
import { RowMenu } from "../../kit/menus/row-menu";
import { useRowContextMenu } from "../../kit/menus/use-context-menu";
import { RdIcon } from "../../kit/rd-icon";
import { RowButton } from "../../kit/rows/row-button";
import { SettingsPanelMeasure, SettingsSetGroup, SettingsSetHeading } from "../../kit/settings-rows";
import { PermissionMatrix } from "./permission-matrix";
import { countMembersWithCustomRole, memberCountLabel } from "./role-summaries";
import { type TeamRolesActions, useTeamRolesActions } from "./use-roles-actions";
import "./roles.css";

export function TeamSettingsRolesPage() {
  const { t } = useTranslation();
  const { callerRole } = useTeamPage();
  return (
    <SettingsPanelMeasure>
      <TeamSettingsPanelHeader title={t("Roles")} />
      {canManageTeamSettings(callerRole) ? (
        <RoleSettings />
      ) : (
        <p className="set-panel__lead">{t("You need admin access to manage custom roles.")}</p>
      )}
    </SettingsPanelMeasure>
  );
}

function RoleSettings() {
  const { t } = useTranslation();
  const actions = useTeamRolesActions();
  return (
    <div className="roles">
      <FormAlert variant="error" message={actions.error} />
      <h2>{t("Permissions")}</h2>
      <p className="set-panel__lead">
        {t("Owners can do everything. Channel settings can narrow these for a single channel.")}
      </p>
      <PermissionMatrix />
      <SettingsSetHeading
        trailing={
          <Button size="sm" onClick={actions.openCreate}>
            <RdIcon name="plus" size="sm" />
            {t("Custom role")}
          </Button>
        }
      >
        {t("Custom roles")}
      </SettingsSetHeading>
      <SettingsSetGroup>
        {actions.sortedRoles.map((role) => (
          <CustomRoleRow key={role.id} role={role} actions={actions} />
        ))}
      </SettingsSetGroup>
      {actions.overlays}
    </div>
  );
}

function CustomRoleRow({ role, actions }: { role: TeamCustomRole; actions: TeamRolesActions }) {
  const { t } = useTranslation();
  const { members } = useTeamPage();
  const nameId = useId();
  const name = role.isEveryone ? t("Everyone") : role.name;
  const edit = () => actions.openEdit(role);
  const items = [{ id: "edit", label: t("Edit role"), onSelect: edit }, ...actions.deleteItems(role)];
  const { onContextMenu, menu } = useRowContextMenu(items);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: keyboard users have its `RowButton`
    <div className="set-row set-row--pressable role-row" onClick={edit} onContextMenu={onContextMenu}>
      <RowButton labelledBy={nameId} />
      <i className="role-swatch" style={{ "--dot": role.color }} />
      <b id={nameId} className="clip">
        {name}
      </b>
      {role.isEveryone && <Chip>{t("Default")}</Chip>}
      <span className="role-row__count">{memberCountLabel(countMembersWithCustomRole(members, role))}</span>
      <RowMenu items={items} label={t("More actions for {{name}}", { name })} />
      {menu}
    </div>
  );
}
