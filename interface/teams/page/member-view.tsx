/*
 * Draws a team's page for its members. `TeamDetailMemberContent` merges the loaded sections, the
 * operations and the caller's role into one memoized value and publishes it through
 * `TeamPageContext`. The toolbar, the tabs and the invite dialog read that context instead of
 * props. The settings are taken from the address, which decides whether they stand beside the tabs
 * or cover them.
 */
import { canInvite, type TeamRole } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { useCallback, useMemo } from "react";
import { useLocation } from "react-router";
import { useTranslation } from "../../base/i18n";
import { withProviders } from "../../base/provided";
import { TeamDetailChromeLayout } from "../../core/teams/layout/frames";
import { TEAM_INVITE_PARAM } from "../../core/teams/links";
import { type TeamPage, TeamPageContext } from "../../core/teams/page-context";
import { readTeamSettingsRoute } from "../../core/teams/settings/route";
import type { TeamDetailTab } from "../../core/teams/tabs";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { useAddressRequest } from "../../kit/library/address-requests";
import { Kept } from "../../kit/page/kept";
import { PageShell } from "../../kit/page/page-shell";
import { TeamSettingsPane, TeamSettingsView } from "../settings/pane";
import { TeamInviteDialog } from "./invite-dialog";
import { TEAM_PAGE_PROVIDERS } from "./providers";
import { TeamDetailTabPanels } from "./tab-panels";
import { TeamDetailToolbar } from "./toolbar";
import type { TeamDetailData } from "./use-team-detail-data";

/** The page of the invite dialog. */
export type AddMemberMode = "email";

interface MemberContentProps {
  team: Team;
  callerRole: TeamRole;
  activeTab: TeamDetailTab;
  data: TeamDetailData;
  /** Null while the dialog is closed. */
  addMemberMode: AddMemberMode | null;
  setAddMemberMode: (mode: AddMemberMode | null) => void;
}

export function TeamDetailMemberContent({ team, callerRole, activeTab, data, ...invite }: MemberContentProps) {
  const { addMemberMode, setAddMemberMode } = invite;
  const { sections, operations, error, retryLoad } = data;
  const mayInvite = canInvite(callerRole);
  // A role that may not invite gets null here, so an invite request in the address leaves the
  // dialog closed for it.
  const openInvite = useCallback(() => setAddMemberMode(mayInvite ? "email" : null), [setAddMemberMode, mayInvite]);
  useAddressRequest(TEAM_INVITE_PARAM, openInvite);

  const { id: teamId, name: teamName, lifeContext } = team;
  const { members } = sections;
  // A dependency of `page` below. Built anew on each render, it would also renew `page` and redraw
  // every reader of the context.
  const scope = useMemo<TeamPage["scope"]>(
    () => ({ kind: "team", teamId, teamName, lifeContext, callerRole, members }),
    [teamId, teamName, lifeContext, callerRole, members],
  );
  // `isHydrating` holds until the members have loaded for the first time.
  const showInvite = mayInvite && !sections.isHydrating;
  const page = useMemo<TeamPage>(
    () => ({ ...sections, ...operations, team, callerRole, scope, activeTab, showInvite, openInvite }),
    [sections, operations, team, callerRole, scope, activeTab, showInvite, openInvite],
  );

  const view = (
    <>
      <TeamDetailChromeLayout
        toolbar={TOOLBAR}
        alert={error && <LoadAlert message={error} onRetry={retryLoad} />}
        body={BODY}
      />
      {mayInvite && <TeamInviteDialog open={addMemberMode !== null} onClose={() => setAddMemberMode(null)} />}
    </>
  );
  // The context has to surround the providers, because they may call `useTeamPage` themselves.
  return <TeamPageContext value={page}>{withProviders(TEAM_PAGE_PROVIDERS, view)}</TeamPageContext>;
}

// The same elements on every render, so that reloading unchanged data doesn't redraw the tabs.
const TOOLBAR = <TeamDetailToolbar />;
const BODY = <TabsAndSettings />;

/**
 * Takes no props, so the constant element above redraws only when the location or a context
 * changes.
 */
function TabsAndSettings() {
  const settings = readTeamSettingsRoute(useLocation().search);
  // The menu never fills the page. An expanded `general` gives "general" here and hides the tabs,
  // while an expanded `menu` gives null and stays in the side pane.
  const fullPage = settings?.expanded && settings.view !== "menu" ? settings.view : null;
  return (
    <>
      <Kept shown={!fullPage}>
        <div className="team-split">
          <div className="team-split__main">
            <TeamDetailTabPanels />
          </div>
          <TeamSettingsPane view={fullPage ? null : (settings?.view ?? null)} />
        </div>
      </Kept>
      {fullPage && (
        <PageShell key={fullPage} tier="workspace">
          <TeamSettingsView panel={fullPage} />
        </PageShell>
      )}
    </>
  );
}

/**
 * The retry button is part of the message, so the alert shows both together.
 */
function LoadAlert({ message, onRetry }: { message: string; onRetry: () => void }) {
  const { t } = useTranslation();
  const content = (
    <>
      {message}
      <Button size="sm" onClick={onRetry}>
        {t("Try again")}
      </Button>
    </>
  );
  return <FormAlert variant="error" className="team-alert" message={content} />;
}
