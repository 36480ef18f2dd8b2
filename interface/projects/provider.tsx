import type { ProjectStatus } from "@shared/productivity/projects";
import type { ReactNode } from "react";
import { provided } from "../base/provided";
import { useProjectList } from "../core/projects/store";
import type { ProductivityScope } from "../core/teams/productivity-scope";

interface Projects extends ReturnType<typeof useProjectList> {
  scope: ProductivityScope;
  listStatus: ProjectStatus;
}

const [ProjectsContext, useProjects] = provided<Projects>("useProjects", "ProjectsProvider");

export { useProjects };

interface ProjectsProviderProps extends Pick<Projects, "scope" | "listStatus"> {
  children: ReactNode;
}

export function ProjectsProvider({ scope, listStatus, children }: ProjectsProviderProps) {
  const list = useProjectList(scope, listStatus);
  return <ProjectsContext value={{ ...list, scope, listStatus }}>{children}</ProjectsContext>;
}
