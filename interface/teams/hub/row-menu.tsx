import { msg } from "@shared/i18n/msg";
import { teamDetailHref } from "@shared/links/routes";
import { canManageTeamSettings } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { useNavigate } from "react-router";
import { t, useTranslation } from "../../base/i18n";
import { OWN_EVENTS } from "../../kit/floating/own-events";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { RowMenu } from "../../kit/menus/row-menu";
import { useRowContextMenu } from "../../kit/menus/use-context-menu";
import { useLeaveTeamConfirm } from "../members/leave-confirm";
import "./row-menu.css";

const OWNER_LEAVE_HINT = msg("Leave team (transfer ownership first)");

interface TeamMenuOptions {
  /** Set on the team's own page. */
  inDetail?: boolean;
  onLeft?: () => void;
}

/** `node` is the "more" button with its menu and dialogs. `open` shows the same menu after a right click. */
export function useTeamsDirectoryRowMenu(team: Team, { inDetail = false, onLeft }: TeamMenuOptions = {}) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const leave = useLeaveTeamConfirm({ team, onLeft });
  const items = teamsDirectoryMenuItems(team, { navigate, onLeave: leave.request }, { inDetail });
  const { onContextMenu, menu } = useRowContextMenu(items);
  return {
    open: onContextMenu,
    node: (
      <span className="team-menu" {...OWN_EVENTS}>
        <RowMenu
          namesRow
          items={items}
          label={t("More actions for {{name}}", { name: team.name })}
          size={inDetail ? "md" : "sm"}
        />
        {menu}
        {leave.dialog}
      </span>
    ),
  };
}

export function teamsDirectoryMenuItems(
  { id, callerRole }: Pick<Team, "id" | "callerRole">,
  { navigate, onLeave }: { navigate: (path: string) => unknown; onLeave: () => void },
  { inDetail = false }: TeamMenuOptions = {},
): ContextMenuItem[] {
  const goTo = (query?: Record<string, string>) => () => void navigate(teamDetailHref(id, query));
  const leaving: ContextMenuItem[] =
    callerRole === "owner"
      ? [
          { id: "transfer", label: t("Transfer ownership…"), onSelect: goTo({ tab: "members" }) },
          { id: "leave", label: t(OWNER_LEAVE_HINT), disabled: true, onSelect() {} },
        ]
      : [{ id: "leave", label: t("Leave team"), caution: true, onSelect: onLeave }];
  return [
    ...(inDetail ? [] : [{ id: "open", label: t("Open team"), onSelect: goTo() }]),
    ...(canManageTeamSettings(callerRole)
      ? [{ id: "settings", label: t("Team settings"), onSelect: goTo({ settings: "general" }) }]
      : []),
    { id: "sep-leave", separator: true },
    ...leaving,
  ];
}
