import type { LifeContext } from "@shared/common/life-context";
import type { Project } from "@shared/productivity/projects";
import { useMemo } from "react";
import type { ProjectScope } from "./requests";
import { useProjectList } from "./store";

export const filterProjectsForPicker = (projects: readonly Project[], { lifeContext, teamId }: ProjectScope) =>
  projects.filter(
    (project) =>
      project.status !== "archived" &&
      (teamId ? project.teamId === teamId : !project.teamId && project.lifeContext === lifeContext),
  );

export const resolveProjectLabel = (projects: readonly Project[], projectId: string | null | undefined) =>
  projects.find((project) => project.id === projectId)?.title ?? null;

/** The projects that a task of this scope can belong to. Empty if they can't be loaded. */
export function useProjectPickerProjects(lifeContext: LifeContext, teamId: string | null = null) {
  const { projects, isLoading } = useProjectList({ lifeContext, teamId }, "active");
  return useMemo(
    () => ({ projects: filterProjectsForPicker(projects, { lifeContext, teamId }), isLoading }),
    [projects, isLoading, lifeContext, teamId],
  );
}
