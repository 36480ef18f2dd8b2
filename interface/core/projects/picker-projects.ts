import type { LifeContext } from "@shared/common/life-context";
import type { Project } from "@shared/productivity/projects";
import { useEffect, useState } from "react";

interface PickerScope {
  lifeContext: LifeContext;
  teamId: string | null;
}

export const filterProjectsForPicker = (projects: readonly Project[], { lifeContext, teamId }: PickerScope) =>
  projects.filter(
    (project) =>
      project.status !== "archived" &&
      (teamId ? project.teamId === teamId : !project.teamId && project.lifeContext === lifeContext),
  );

export const resolveProjectLabel = (projects: readonly Project[], projectId: string | null | undefined) =>
  projects.find((project) => project.id === projectId)?.title ?? null;

/** The projects that a task of this scope can belong to. None where they can't be loaded. */
export function useProjectPickerProjects(lifeContext: LifeContext, teamId: string | null = null) {
  const [state, setState] = useState<{ projects: Project[]; isLoading: boolean }>({ projects: [], isLoading: false });
  useEffect(() => {
    let current = true;
    const show = (projects: Project[]) => current && setState({ projects, isLoading: false });
    setState(({ projects }) => ({ projects, isLoading: true }));
    const answer = teamId
      ? window.projects.listByTeam(teamId, { status: "active" })
      : window.projects.list({ lifeContext, status: "active" });
    answer.then(
      ({ projects }) => show(filterProjectsForPicker(projects, { lifeContext, teamId })),
      () => show([]),
    );
    return () => {
      current = false;
    };
  }, [lifeContext, teamId]);
  return state;
}
