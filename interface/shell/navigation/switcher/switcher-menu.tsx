import type { LifeContext } from "@shared/common/life-context";
import { discoverTeamsHref, teamHref } from "@shared/links/routes";
import { type KeyboardEvent, useState } from "react";
import { useWorkspaceScope } from "../../../app/routes/use-workspace-scope";
import { useTranslation } from "../../../base/i18n";
import { useOptionalCompany } from "../../../company/use-company";
import { companyHomePath } from "../../../core/company/links";
import { useTeamsOptional } from "../../../core/teams/context";
import { useLifeContext } from "../../../data/life-context";
import { SquareAvatar } from "../../../kit/avatar";
import { classNames } from "../../../kit/class-names";
import { filterByQuery, shouldShowListSearch } from "../../../kit/fields/list-search";
import { ListSearchField } from "../../../kit/fields/list-search-field";
import { ContextMenu } from "../../../kit/menus/context-menu";
import { MenuItem, MenuSeparator } from "../../../kit/menus/menu-item";
import { useContextMenu, useIsGone } from "../../../kit/menus/use-context-menu";
import type { RdMenu } from "../../../kit/menus/use-rd-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { buildTeamContextItems } from "../teams/context-items";
import { useOrderedTeams } from "../teams/use-ordered-teams";
import { companyIdentity, lifeContextIdentity, type WorkspaceIdentity } from "./identity";
import { SwitcherTeamRow } from "./team-row";
import { useTeamDrag } from "./use-team-drag";

interface WorkspaceSwitcherMenuProps {
  menu: RdMenu;
  onLifeContext: (next: LifeContext) => void;
  onNavigate: (href: string) => void;
}

interface Choice extends WorkspaceIdentity {
  id: string;
  on: boolean;
  onSelect: () => void;
}

export function WorkspaceSwitcherMenu({ menu, onLifeContext, onNavigate }: WorkspaceSwitcherMenuProps) {
  const { t } = useTranslation();
  const scope = useWorkspaceScope();
  const { context } = useLifeContext();
  const company = useOptionalCompany();
  const companies = company?.companies ?? [];
  const ordered = useOrderedTeams(new Set(companies.map(({ id }) => id)));
  const dragFor = useTeamDrag(ordered);
  const teamMenu = useContextMenu();
  const isGone = useIsGone(ordered.teams);
  const openCreateModal = useTeamsOptional()?.openCreateModal;
  const [query, setQuery] = useState("");

  const contextChoices = (["personal", "business"] as const).map((id) => ({
    ...lifeContextIdentity(id),
    id,
    on: scope.kind === "personal" && context === id,
    onSelect: () => onLifeContext(id),
  }));
  const companyChoices = companies.map(({ id, name }) => ({
    ...companyIdentity(name),
    id,
    on: scope.companyRootId === id,
    onSelect() {
      company?.setPreferredRootTeamId(id);
      onNavigate(companyHomePath(id));
    },
  }));
  const teamChoices = ordered.teams.map(({ id, name }) => ({
    id,
    label: name,
    onSelect: () => onNavigate(teamHref(id)),
  }));

  const hasSearch = shouldShowListSearch(contextChoices.length + companyChoices.length + teamChoices.length);
  const needle = hasSearch ? query.trim() : "";
  const matching = <Row extends { label: string }>(rows: Row[]) => filterByQuery(rows, needle, ({ label }) => [label]);
  const [shownContexts, shownCompanies, shownTeams] = [
    matching(contextChoices),
    matching(companyChoices),
    matching(teamChoices),
  ];
  const firstMatch = shownContexts[0] ?? shownCompanies[0] ?? shownTeams[0];

  function openOrClear(event: KeyboardEvent) {
    if (event.key === "Home" || event.key === "End" || event.nativeEvent.isComposing) {
      event.stopPropagation();
    } else if (event.key === "Enter") {
      event.preventDefault();
      firstMatch?.onSelect();
    }
  }

  const { id, role, ...panel } = menu.menuProps;
  return (
    // The search field is outside the menu element, which may only contain items.
    <div {...panel} ref={menu.menuRef} className={classNames("ui-menu", "switcher-menu", menu.menuMotionClass)}>
      {hasSearch && (
        <div className="switcher-menu__search" data-rd-menu-autofocus>
          <ListSearchField
            size="sm"
            placeholder={t("Search…")}
            aria-label={t("Search teams")}
            value={query}
            onChange={setQuery}
            onKeyDown={openOrClear}
          />
        </div>
      )}
      <div id={id} role={role} className="switcher-menu__rows">
        <ChoiceGroup heading={t("Workspaces")} choices={shownContexts} radio />
        <ChoiceGroup heading={t("Companies")} choices={shownCompanies} />
        {shownTeams.length > 0 && <div className="ui-menu__head">{t("Teams")}</div>}
        {shownTeams.map((team) => {
          const actions = { ...ordered.actionsFor(team.id), onOpen: team.onSelect };
          return (
            <SwitcherTeamRow
              key={team.id}
              {...team}
              {...actions}
              on={scope.teamId === team.id}
              unread={ordered.unreadIds.has(team.id)}
              drag={needle ? undefined : dragFor(team.id)}
              onContextMenu={(event) => teamMenu.openAt(event, buildTeamContextItems(actions), isGone(team.id))}
            />
          );
        })}
        {!firstMatch && <p className="ui-menu__note">{t("No matches")}</p>}
        <MenuSeparator />
        <MenuItem icon={<RdIcon name="search" size="sm" />} onClick={() => onNavigate(discoverTeamsHref)}>
          {t("Browse teams")}
        </MenuItem>
        {openCreateModal && (
          <MenuItem icon={<RdIcon name="plus" size="sm" />} onClick={menu.closeAnd(() => openCreateModal(), false)}>
            {t("Create team")}
          </MenuItem>
        )}
      </div>
      <ContextMenu {...teamMenu.state} onClose={teamMenu.close} returnFocusRef={teamMenu.returnFocusRef} />
    </div>
  );
}

const ChoiceGroup = ({ heading, choices, radio }: { heading: string; choices: readonly Choice[]; radio?: boolean }) => (
  <>
    {choices.length > 0 && <div className="ui-menu__head">{heading}</div>}
    {choices.map(({ id, label, initials, tone, on, onSelect }) => (
      <MenuItem
        key={id}
        {...(radio ? { role: "menuitemradio", checked: on } : { "aria-current": on, end: on && <CurrentMark /> })}
        icon={<SquareAvatar tone={tone} text={initials} size="xs" />}
        onClick={onSelect}
      >
        {label}
      </MenuItem>
    ))}
  </>
);

const CurrentMark = () => (
  <span className="end">
    <RdIcon name="check" size="sm" />
  </span>
);
