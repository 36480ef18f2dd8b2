import { useLocation } from "react-router";
import { readExpandedTeamSettingsPanel } from "../../teams/settings/route";
import { DashboardSidebar } from "../navigation/dashboard-sidebar";
import { SettingsSidebar } from "../navigation/settings-sidebar";
import { TeamSettingsNav } from "../navigation/team-settings-nav";
import { useWorkspaceScope } from "../navigation/use-workspace-scope";
import { isSettingsRoute } from "./route-rules";

/** What stands on the desk: the settings' navigation on their pages, else the sidebar. */
export function NavigationColumn() {
  const { pathname, search } = useLocation();
  const { teamId } = useWorkspaceScope();
  if (isSettingsRoute(pathname)) {
    return <SettingsSidebar />;
  }
  const panel = readExpandedTeamSettingsPanel(search);
  return teamId && panel ? <TeamSettingsNav teamId={teamId} panel={panel} /> : <DashboardSidebar />;
}
