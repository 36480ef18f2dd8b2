import { Navigate, useSearchParams } from "react-router";
import { legacyTasksCalendarRedirect } from "./address";
import { TasksPageBody } from "./body";
import { PersonalTasksHeader, TeamTasksHeader } from "./header";
import { useProjectFilterInUrl } from "./project-filter-url";
import { useTasksUrlSync } from "./url-sync";

interface TasksPageProps {
  /** Set on a team's page, which provides the store and handles the address. */
  embedded?: boolean;
  canCreate?: boolean;
}

export function TasksPage({ embedded = false, canCreate = true }: TasksPageProps) {
  const [params] = useSearchParams();
  const redirect = !embedded && legacyTasksCalendarRedirect(params);
  return redirect ? <Navigate to={redirect} replace /> : <TasksPageContent embedded={embedded} canCreate={canCreate} />;
}

function TasksPageContent({ embedded, canCreate }: Required<TasksPageProps>) {
  const arrived = useTasksUrlSync({ mode: "personal", enabled: !embedded });
  useProjectFilterInUrl();
  return (
    (embedded || arrived) && (
      <>
        {embedded ? <TeamTasksHeader canCreate={canCreate} /> : <PersonalTasksHeader canCreate={canCreate} />}
        <TasksPageBody />
      </>
    )
  );
}
