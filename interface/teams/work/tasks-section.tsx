import { useMemo } from "react";
import { TasksPage } from "../../tasks/page/tasks-page";
import { useTasksUrlSync } from "../../tasks/page/url-sync";
import { useTasks } from "../../tasks/store/context";
import { TasksProvider } from "../../tasks/store/provider";
import type { TeamTaskScope } from "../../tasks/store/scope";

/** The tasks page over a store of the team's own, which lives as long as the section. */
export function TeamWorkTasksSection(props: Omit<TeamTaskScope, "kind">) {
  const { teamId, teamName, lifeContext, callerRole, members, channels } = props;
  const scope = useMemo<TeamTaskScope>(
    () => ({ kind: "team", teamId, teamName, lifeContext, callerRole, members, channels }),
    [teamId, teamName, lifeContext, callerRole, members, channels],
  );
  return (
    <TasksProvider key={teamId} scope={scope}>
      <TeamTasksPanel teamId={teamId} />
    </TasksProvider>
  );
}

function TeamTasksPanel({ teamId }: { teamId: string }) {
  const { canCreate } = useTasks().scopeMeta;
  return useTasksUrlSync({ mode: "team", teamId }) && <TasksPage embedded canCreate={canCreate} />;
}
