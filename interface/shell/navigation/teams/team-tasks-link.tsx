import type { TeamRole } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { useMemo } from "react";
import { formatSidebarCount } from "../../../kit/sidebar-count";
import { useTasksRefresh } from "../../../tasks/store/use-tasks-refresh";
import { countOpenTasks } from "../personal-nav";
import { SidebarNavLink, type SidebarNavLinkProps } from "../sidebar-nav-link";

interface TeamTasksLinkProps extends SidebarNavLinkProps {
  team: Team;
  callerRole: TeamRole;
}

/** Uses the team's own list, because the window's task store only contains personal tasks. */
export function TeamTasksLink({ team: { id, name, lifeContext }, callerRole, ...link }: TeamTasksLinkProps) {
  const { tasks } = useTasksRefresh({
    enabled: true,
    scope: { kind: "team", teamId: id, teamName: name, lifeContext, callerRole, members: [], channels: [] },
    remoteFilterSpec: {},
    archived: false,
  });
  const count = useMemo(() => countOpenTasks(tasks), [tasks]);
  return <SidebarNavLink {...link} count={formatSidebarCount(count)} />;
}
