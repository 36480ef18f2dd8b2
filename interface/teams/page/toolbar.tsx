/*
 * Chooses the content of the bar above a team's tabs. Open settings, or a section with a bar of
 * its own, leave it empty. Otherwise a tab's `windowBar` wins over the common header with the
 * title, the invite button and the team's menu.
 */
import { canInvite } from "@shared/teams/roles";
import { useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { Panel } from "../../base/lazy-panel";
import { useTeamPage } from "../../core/teams/page-context";
import { TeamPairedWorkSwitch } from "../../core/teams/paired-work-switch";
import { TEAM_INVITE_ROLE_HINT, teamSectionOwnsWindowBar, teamWindowBarHeading } from "../../core/teams/window-bar";
import { Button } from "../../kit/button";
import { PageHeader } from "../../kit/page/page-header";
import { RdIcon } from "../../kit/rd-icon";
import { useTeamsDirectoryRowMenu } from "../hub/row-menu";
import { TEAM_TABS } from "./tabs-table";

/** The window bar's content for tabs without their own header. */
export function TeamDetailToolbar() {
  const [query] = useSearchParams();
  const { team, activeTab, isHydrating } = useTeamPage();
  // Called before the early returns below, because hooks have to run in the same order on every
  // render.
  const menu = useTeamsDirectoryRowMenu(team, { inDetail: true });
  const section = query.get("section");
  if (query.get("settings") || teamSectionOwnsWindowBar(activeTab, section)) {
    return null;
  }
  const { windowBar } = TEAM_TABS[activeTab];
  if (windowBar) {
    // The key gives each tab its own bar, so no state passes from one tab's bar to another's.
    return <Panel key={activeTab} panel={windowBar} />;
  }
  return (
    <PageHeader
      title={<span className="clip">{teamWindowBarHeading(team.name, activeTab, section)}</span>}
      afterTitle={<TeamPairedWorkSwitch />}
      actions={
        <>
          {!isHydrating && <TeamInviteAction />}
          {menu.node}
        </>
      }
    />
  );
}

function TeamInviteAction() {
  const { t } = useTranslation();
  const { callerRole, openInvite } = useTeamPage();
  // The button stays visible but disabled for roles that may not invite, with the reason as its
  // title.
  const isAllowed = canInvite(callerRole);
  return (
    <Button
      size="sm"
      disabled={!isAllowed}
      title={isAllowed ? undefined : t(TEAM_INVITE_ROLE_HINT)}
      onClick={openInvite}
    >
      <RdIcon name="userplus" size="sm" />
      {t("Invite")}
    </Button>
  );
}
