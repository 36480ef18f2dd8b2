import { useLocation } from "react-router";
import { useWorkspaceScope } from "../../app/routes/use-workspace-scope";
import { readExpandedTeamSettingsPanel } from "../../core/teams/settings/route";
import { DashboardSidebar } from "../navigation/dashboard-sidebar";
import { SettingsSidebar } from "../navigation/settings-sidebar";
import { TeamSettingsNav } from "../navigation/team-settings-nav";
import { isSettingsRoute } from "./route-rules";

/** The sidebar, or the settings' navigation on their pages. */
export function NavigationColumn() {
  const { pathname, search } = useLocation();
  const { teamId } = useWorkspaceScope();
  if (isSettingsRoute(pathname)) {
    return <SettingsSidebar />;
  }
  const panel = readExpandedTeamSettingsPanel(search);
  return teamId && panel ? <TeamSettingsNav teamId={teamId} panel={panel} /> : <DashboardSidebar />;
}
