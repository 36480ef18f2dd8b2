/*
 * Switches between one project and the team's project list by the `project` parameter of the
 * address, and draws neither while the section is hidden. The list gets a tasks store and a
 * projects store, both based on the team page's scope.
 */
import { useMemo } from "react";
import { useSearchParams } from "react-router";
import { useTeamPage } from "../../core/teams/page-context";
import { useIsShown } from "../../kit/page/kept";
import { ProjectDetailScreen } from "../../projects/detail/detail-screen";
import { ProjectsListScreen } from "../../projects/list/list-screen";
import { useProjectListTab } from "../../projects/list/use-list-tab";
import { ProjectsProvider } from "../../projects/provider";
import { toTaskScope } from "../../projects/task-scope";
import { TasksProvider } from "../../tasks/store/provider";

/** The team's projects, or the project in the address. */
export function TeamWorkProjectsSection() {
  const { scope, channels } = useTeamPage();
  const projectId = useSearchParams()[0].get("project");
  if (!useIsShown()) {
    // The hooks above must run before this return, or their number would change when the section
    // is hidden.
    return null;
  }
  // The key remounts the screen for another project, so no state carries over.
  return projectId ? (
    <ProjectDetailScreen key={projectId} scope={scope} projectId={projectId} channels={channels} />
  ) : (
    <TeamProjectList />
  );
}

function TeamProjectList() {
  const { scope, channels } = useTeamPage();
  const taskScope = useMemo(() => toTaskScope(scope, channels), [scope, channels]);
  return (
    <TasksProvider scope={taskScope}>
      <ProjectsProvider scope={scope} listStatus={useProjectListTab().tab}>
        <ProjectsListScreen />
      </ProjectsProvider>
    </TasksProvider>
  );
}
