import type { TeamCustomRole } from "@shared/teams/roles";
import { useId } from "react";
import { useTranslation } from "../../base/i18n";
import { useTeamRoles } from "../../core/teams/data/sections";
import { TeamRolesLayout } from "../../core/teams/layout/frames";
import { useTeamPage } from "../../core/teams/page-context";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { FormAlert } from "../../kit/fields/form-alert";
import { RowMenu } from "../../kit/menus/row-menu";
import { useRowContextMenu } from "../../kit/menus/use-context-menu";
import { SettingsSetHeading } from "../../kit/settings-rows";
import { IllustratedEmpty } from "../../kit/states/empty-state";
import { StateHeadingContext } from "../../kit/states/state-title";
import { TeamRolesSkeleton } from "../layout/tab-skeletons";
import { countMembersWithCustomRole, formatRolePermissions, formatRoleScope } from "./role-summaries";
import { type TeamRolesActions, useTeamRolesActions } from "./use-roles-actions";
import "../../kit/rows/table-rows.css";
import "./roles.css";

/** Only available to owners and admins. */
export function TeamRolesPanel() {
  const { t } = useTranslation();
  const { team, hasLoaded } = useTeamPage();
  const { isUnavailable } = useTeamRoles(team.id);
  const actions = useTeamRolesActions();
  const { sortedRoles, openCreate } = actions;
  if (!hasLoaded) {
    return <TeamRolesSkeleton bare={false} />;
  }
  const createButton = (label: string) => (
    <Button variant="primary" size="sm" onClick={openCreate}>
      {label}
    </Button>
  );
  const table = (
    <div>
      <div className="role-table-row table-head" aria-hidden="true">
        {[t("Role"), t("Permissions"), t("Scope"), t("Members")].map((label) => (
          <span key={label}>{label}</span>
        ))}
      </div>
      {sortedRoles.map((role) => (
        <TeamRoleListItem key={role.id} role={role} actions={actions} />
      ))}
    </div>
  );
  return (
    <TeamRolesLayout
      className="roles roles--tab"
      header={
        <SettingsSetHeading trailing={sortedRoles.length > 0 && createButton(t("New role"))}>
          {t("Roles")} <span className="role-row__count">{sortedRoles.length}</span>
        </SettingsSetHeading>
      }
      alert={<FormAlert variant="error" message={actions.error} />}
      body={
        sortedRoles.length > 0
          ? table
          : !isUnavailable && (
              <StateHeadingContext value="h3">
                <IllustratedEmpty
                  icon="shield"
                  title={t("No custom roles yet")}
                  hint={t("Create a role to control channel access and permissions.")}
                  action={createButton(t("Create role"))}
                />
              </StateHeadingContext>
            )
      }
      overlays={actions.overlays}
    />
  );
}

function TeamRoleListItem({ role, actions }: { role: TeamCustomRole; actions: TeamRolesActions }) {
  const { t } = useTranslation();
  const { members } = useTeamPage();
  const nameId = useId();
  const items = actions.deleteItems(role);
  const { onContextMenu, menu } = useRowContextMenu(items);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its button opens the same menu
    <div className="role-table-row table-row" onContextMenu={onContextMenu}>
      <div>
        <i className="role-swatch" style={{ "--dot": role.color }} />
        <b id={nameId} className="clip">
          {role.name}
        </b>
        {role.isEveryone && <Chip variant="badge">{t("Default")}</Chip>}
      </div>
      <span>{formatRolePermissions(role)}</span>
      <span>{formatRoleScope(role)}</span>
      <span>{countMembersWithCustomRole(members, role)}</span>
      <div>
        <Button size="sm" aria-describedby={nameId} onClick={() => actions.openEdit(role)}>
          {t("Edit")}
        </Button>
        {items.length > 0 && <RowMenu items={items} label={t("More actions for {{name}}", { name: role.name })} />}
      </div>
      {menu}
    </div>
  );
}
