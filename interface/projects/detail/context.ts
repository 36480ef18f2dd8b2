import type { ProjectView } from "@shared/links/routes";
import type { Project } from "@shared/productivity/projects";
import type { TeamMember } from "@shared/teams/members";
import { provided } from "../../base/provided";
import type { ProjectPatch } from "../../core/projects/requests";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import type { ProjectDependencyState } from "../dependencies/use-dependencies";
import type { ProjectCapabilities } from "../rights";
import type { ComposerTarget } from "../updates/model";
import type { ProjectStatusReports } from "../updates/use-reports";

/** The data that the views of a project share. Its tasks are in the nearest task store. */
export interface ProjectScreen {
  project: Project;
  scope: ProductivityScope;
  /** Empty for a personal project. */
  members: readonly TeamMember[];
  caps: ProjectCapabilities;
  view: ProjectView;
  views: readonly ProjectView[];
  setView: (view: ProjectView, taskId?: string) => void;
  /** Changes the project. Appears at once, and is undone with a toast if the service refuses it. */
  patch: (patch: ProjectPatch) => void;
  tellFailure: (failure: unknown) => void;
  deps: ProjectDependencyState;
  reports: ProjectStatusReports;
  openComposer: (target?: ComposerTarget) => void;
}

export const [ProjectScreenContext, useProjectScreen] = provided<ProjectScreen>("useProjectScreen", "LoadedProject");
