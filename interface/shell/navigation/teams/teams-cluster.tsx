import { teamHref, teamsHref } from "@shared/links/routes";
import { memo, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { useTeamsOptional } from "../../../core/teams/context";
import { TeamAvatar } from "../../../kit/avatar";
import { IconButton } from "../../../kit/icon-button";
import { ContextMenu } from "../../../kit/menus/context-menu";
import { useContextMenu, useIsGone } from "../../../kit/menus/use-context-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { SidebarNavLink } from "../sidebar-nav-link";
import { SidebarSection } from "../sidebar-section";
import { buildTeamContextItems } from "./context-items";
import { pickSidebarTeams, SIDEBAR_TEAMS_CAP } from "./order";
import { useOrderedTeams } from "./use-ordered-teams";

export const SidebarTeamsCluster = memo(function SidebarTeamsCluster({
  activeTeamId,
}: {
  activeTeamId: string | null;
}) {
  const { t } = useTranslation();
  const { teams, pinnedIds, unreadIds, actionsFor } = useOrderedTeams();
  const [expanded, setExpanded] = useState(false);
  const menu = useContextMenu();
  const isGone = useIsGone(teams);
  const openCreateModal = useTeamsOptional()?.openCreateModal;

  const { visible, hiddenCount } = pickSidebarTeams(teams, { activeTeamId, pinnedIds, unreadIds });
  const shown = expanded ? teams : visible;
  const shownIds = shown.map(({ id }) => id);
  const createButton = openCreateModal && (
    <IconButton icon="plus" label={t("Create team")} title onClick={() => openCreateModal()} />
  );
  return (
    <SidebarSection label={t("Teams")} action={createButton}>
      <SidebarNavLink to={teamsHref} label={t("All teams")} icon="users" hub end />
      {shown.map(({ id, name }) => (
        <SidebarNavLink
          key={id}
          to={teamHref(id)}
          label={name}
          leading={<TeamAvatar id={id} name={name} size="xs" />}
          unread={unreadIds.has(id)}
          onContextMenu={(event) => menu.openAt(event, buildTeamContextItems(actionsFor(id, shownIds)), isGone(id))}
        />
      ))}
      {teams.length > SIDEBAR_TEAMS_CAP && (expanded || hiddenCount > 0) && (
        <button
          type="button"
          className="nav-row nav-row--hub"
          aria-expanded={expanded}
          onClick={() => setExpanded(!expanded)}
        >
          <RdIcon name="more" size="sm" />
          <span className="clip">{expanded ? t("Show fewer") : t("Show {{count}} more", { count: hiddenCount })}</span>
        </button>
      )}
      <ContextMenu {...menu.state} onClose={menu.close} returnFocusRef={menu.returnFocusRef} />
    </SidebarSection>
  );
});
