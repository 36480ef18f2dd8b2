/*
 * Gives the embedded tasks page a store of its own, whose scope joins the team's scope with the
 * caller's role and channels. The inner panel is a separate component because it reads the store
 * from the provider above it.
 */
import { useMemo } from "react";
import { useTeamPage } from "../../core/teams/page-context";
import { useIsShown } from "../../kit/page/kept";
import { TasksPage } from "../../tasks/page/tasks-page";
import { useTasksUrlSync } from "../../tasks/page/url-sync";
import { useTasks } from "../../tasks/store/context";
import { TasksProvider } from "../../tasks/store/provider";
import type { TeamTaskScope } from "../../tasks/store/scope";

/** The tasks page with the team's own store, which is dropped when the section is closed. */
export function TeamWorkTasksSection() {
  const { scope: teamScope, callerRole, channels } = useTeamPage();
  const scope = useMemo<TeamTaskScope>(
    () => ({ ...teamScope, callerRole, channels }),
    [teamScope, callerRole, channels],
  );
  return (
    <TasksProvider scope={scope}>
      <TeamTasksPanel teamId={scope.teamId} />
    </TasksProvider>
  );
}

function TeamTasksPanel({ teamId }: { teamId: string }) {
  const { canCreate } = useTasks().scopeMeta;
  const isShown = useIsShown();
  // The sync hook comes first in the condition, since a hook after `isShown` would be skipped
  // while hidden.
  return useTasksUrlSync({ mode: "team", teamId }) && isShown && <TasksPage embedded canCreate={canCreate} />;
}
