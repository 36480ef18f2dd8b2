import type { Project } from "@shared/productivity/projects";
import { useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { resolveErrorMessage } from "../../base/error-messages";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import { useToast } from "../../kit/toasts/toast-provider";
import { StoreTaskForm } from "../../tasks/form/store-task-form";
import { useTaskPanelUrlState } from "../../tasks/page/panel-url";
import { useProjectDependencies } from "../dependencies/use-dependencies";
import { ProjectTasksSkeleton } from "../detail-skeleton";
import { ProjectOverviewView } from "../overview/overview-view";
import { projectCapabilities, rightsIn } from "../rights";
import type { ComposerTarget } from "../updates/model";
import { useProjectStatusReports } from "../updates/use-reports";
import { updateProject } from "../writes";
import { ProjectChrome } from "./chrome";
import { type ProjectScreen, ProjectScreenContext } from "./context";
import { useProjectDetailView } from "./use-detail-view";
import { useProjectShortcuts } from "./use-shortcuts";
import "./detail.css";

const workArea = lazyModule(async () => (await import("../tasks/work-area")).ProjectWorkArea);
const composerCode = lazyModule(() => import("../updates/composer"));

const VIEWS = {
  overview: { load: async () => ProjectOverviewView, loaded: ProjectOverviewView },
  tasks: workArea,
  board: workArea,
  timeline: workArea,
  updates: lazyModule(async () => (await import("../updates/updates-view")).ProjectUpdatesView),
};

interface LoadedProjectProps {
  project: Project;
  scope: ProductivityScope;
  onDelete: (cascade: boolean) => Promise<void>;
}

export function LoadedProject({ project, scope, onDelete }: LoadedProjectProps) {
  const { toast } = useToast();
  const caps = projectCapabilities(rightsIn(scope, project, useAuth().user?.id));
  const [composer, setComposer] = useState({ open: false, target: {} satisfies ComposerTarget });
  const tellFailure = (failure: unknown) => void toast.error(resolveErrorMessage(failure));
  const screen: ProjectScreen = {
    ...useProjectDetailView(caps.hasUpdates),
    project,
    scope,
    members: scope.kind === "team" ? scope.members : [],
    caps,
    patch: (patch) => void updateProject(scope, project, patch).catch(tellFailure),
    tellFailure,
    deps: useProjectDependencies(project, caps.hasDependencies),
    reports: useProjectStatusReports(project, caps.hasUpdates),
    openComposer: (target = {}) => setComposer({ open: true, target }),
  };
  useTaskPanelUrlState(true, { replace: true, listedOnly: true });
  useProjectShortcuts(screen);
  const View = useLazyModule(VIEWS[screen.view], true);
  const code = useLazyModule(composerCode, composer.open || screen.view === "updates");

  return (
    <ProjectScreenContext value={screen}>
      <div className="project-screen">
        <ProjectChrome onDelete={onDelete} />
        {View ? <View /> : <ProjectTasksSkeleton />}
      </div>
      <StoreTaskForm />
      {code && <code.ProjectUpdateComposer {...composer} onClose={() => setComposer({ ...composer, open: false })} />}
    </ProjectScreenContext>
  );
}
