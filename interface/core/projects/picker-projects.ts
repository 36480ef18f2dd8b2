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

/**
 * The active projects, and all others if one of these ids isn't among them. For naming a task's project, which may be
 * completed or archived since.
 */
export function useProjectsByIds(scope: ProjectScope, ids: readonly (string | null)[]) {
  const lacksOne = (projects: readonly Project[]) =>
    ids.some((id) => id !== null && projects.every((project) => project.id !== id));
  const active = useProjectList(scope, "active");
  const needsCompleted = !active.isLoading && lacksOne(active.projects);
  const completed = useProjectList(needsCompleted ? scope : null, "completed");
  const needsArchived = needsCompleted && !completed.isLoading && lacksOne([...active.projects, ...completed.projects]);
  const archived = useProjectList(needsArchived ? scope : null, "archived");
  const isLoading = [active, completed, archived].some((list) => list.isLoading);
  return useMemo(
    () => ({ projects: [...active.projects, ...completed.projects, ...archived.projects], isLoading }),
    [active.projects, completed.projects, archived.projects, isLoading],
  );
}

/** The projects that a task of this scope can belong to. Empty if they can't be loaded. */
export function useProjectPickerProjects(lifeContext: LifeContext, teamId: string | null = null) {
  const { projects, isLoading } = useProjectList({ lifeContext, teamId }, "active");
  return useMemo(
    () => ({ projects: filterProjectsForPicker(projects, { lifeContext, teamId }), isLoading }),
    [projects, isLoading, lifeContext, teamId],
  );
}
