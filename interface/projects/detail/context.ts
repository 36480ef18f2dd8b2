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

/** What the bar and the views of one project read. Its tasks are those of the nearest task store. */
export interface ProjectScreen {
  project: Project;
  scope: ProductivityScope;
  /** None for one's own project. */
  members: readonly TeamMember[];
  caps: ProjectCapabilities;
  view: ProjectView;
  views: readonly ProjectView[];
  setView: (view: ProjectView, taskId?: string) => void;
  /** Shows at once. A refusal takes it back and is told in a toast. */
  patch: (patch: ProjectPatch) => void;
  tellFailure: (failure: unknown) => void;
  deps: ProjectDependencyState;
  reports: ProjectStatusReports;
  openComposer: (target?: ComposerTarget) => void;
}

export const [ProjectScreenContext, useProjectScreen] = provided<ProjectScreen>("useProjectScreen", "LoadedProject");
