import { projectListHref, teamProjectHref } from "@shared/links/routes";
import type { Project } from "@shared/productivity/projects";
import type { Channel } from "@shared/teams/channels";
import { type ReactNode, useMemo, useState } from "react";
import { Navigate, useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { projectLists } from "../../core/projects/list-cache";
import { useTeams } from "../../core/teams/context";
import { PERSONAL_SCOPES, type ProductivityScope, scopeTeamId } from "../../core/teams/productivity-scope";
import { useResource } from "../../data/resource";
import { ButtonLink } from "../../kit/button-link";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { EmptyState } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import { TasksProvider } from "../../tasks/store/provider";
import type { TaskScope } from "../../tasks/store/scope";
import { ProjectDetailSkeleton } from "../detail-skeleton";
import { toTaskScope } from "../task-scope";
import { resolveProjectView } from "../views";
import { deleteProject, projectDetails } from "../writes";
import { LoadedProject } from "./loaded-project";

const NO_CHANNELS: readonly Channel[] = [];

interface ProjectDetailScreenProps {
  scope: ProductivityScope;
  /** For another project, change the component's `key`, because the task store is locked to one project. */
  projectId: string;
  channels?: readonly Channel[];
}

export function ProjectDetailScreen({ scope, projectId, channels = NO_CHANNELS }: ProjectDetailScreenProps) {
  const { t } = useTranslation();
  const [query] = useSearchParams();
  const { teams, isInitialLoading: areTeamsLoading } = useTeams();
  const { data, error, refresh } = useResource(projectDetails, { scope, id: projectId });
  const project = data === undefined ? projectLists.peek({ scope })?.find(({ id }) => id === projectId) : data;
  const [isDeleting, setDeleting] = useState(false);
  const view = resolveProjectView(query.get("view"), true);

  // A personal project's tasks belong to its own workspace, even if another one is active.
  const ownScope = scope.kind === "team" ? scope : PERSONAL_SCOPES[project?.lifeContext ?? scope.lifeContext];
  const taskScope = useMemo<TaskScope>(
    () => (ownScope.kind === "team" ? toTaskScope(ownScope, channels) : ownScope),
    [ownScope, channels],
  );

  async function remove(deleted: Project, cascade: boolean) {
    setDeleting(true);
    try {
      await deleteProject(scope, deleted, { cascade });
    } catch (failure) {
      setDeleting(false);
      throw failure;
    }
  }

  if (project === null) {
    return isDeleting ? <Navigate to={projectListHref(scopeTeamId(scope))} replace /> : <ProjectMissing />;
  }
  if (!project && error) {
    return (
      <ProjectNotice>
        <ErrorState title={t("Couldn't load this project")} message={error} onRetry={() => refresh()} />
      </ProjectNotice>
    );
  }
  const strayTeamId = scope.kind === "personal" && project?.teamId;
  if (strayTeamId && teams.some(({ id }) => id === strayTeamId)) {
    const task = query.get("task");
    const href = teamProjectHref(strayTeamId, projectId, view);
    return <Navigate to={task ? `${href}&${new URLSearchParams({ task })}` : href} replace />;
  }
  if (!project || (strayTeamId && areTeamsLoading)) {
    return <ProjectDetailSkeleton view={view} teamId={scopeTeamId(scope)} />;
  }
  return (
    <TasksProvider scope={taskScope} lockedProjectId={project.id} hasFilters={view === "tasks" || view === "board"}>
      <LoadedProject project={project} scope={ownScope} onDelete={(cascade) => remove(project, cascade)} />
    </TasksProvider>
  );
}

function ProjectNotice({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  return (
    <PageShell tier="full" bodyClassName="project-notice" header={<PageHeader title={t("Project")} />}>
      {children}
    </PageShell>
  );
}

function ProjectMissing() {
  const { t } = useTranslation();
  return (
    <ProjectNotice>
      <EmptyState
        title={t("Project not found")}
        hint={t("It may have been deleted or you no longer have access.")}
        action={
          <ButtonLink variant="primary" to={projectListHref()}>
            {t("Back to Projects")}
          </ButtonLink>
        }
      />
    </ProjectNotice>
  );
}
