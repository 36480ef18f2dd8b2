import type { LifeContext } from "@shared/common/life-context";
import type { ProjectStatus } from "@shared/productivity/projects";

/** Whose projects are meant. A `ProductivityScope` is one, and so is a project. */
export interface ProjectScope {
  lifeContext: LifeContext;
  teamId?: string | null | undefined;
}

export type ProjectPatch = Parameters<typeof window.projects.update>[1];
type DeleteQuery = { cascade?: "delete" };

export function projectRequests({ lifeContext, teamId }: ProjectScope) {
  const { projects } = window;
  return {
    list(status: ProjectStatus | undefined) {
      const query = status ? { status } : {};
      return teamId ? projects.listByTeam(teamId, query) : projects.list({ lifeContext, ...query });
    },
    get: (id: string) => (teamId ? projects.getForTeam(teamId, id) : projects.get(id)),
    update: (id: string, patch: ProjectPatch) =>
      teamId ? projects.updateForTeam(teamId, id, patch) : projects.update(id, patch),
    delete: (id: string, query: DeleteQuery) =>
      teamId ? projects.deleteForTeam(teamId, id, query) : projects.delete(id, query),
  };
}
