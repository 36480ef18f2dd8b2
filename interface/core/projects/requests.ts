import type { ProjectStatus } from "@shared/productivity/projects";
import type { CreateFigmaLinkRequest } from "@shared/productivity/task-links";
import type { ScopeRef } from "../teams/productivity-scope";

export type ProjectScope = ScopeRef;
export type ProjectPatch = Parameters<typeof window.projects.update>[1];
export type NewProject = Parameters<typeof window.projects.createForTeam>[1];
type DeleteQuery = { cascade?: "delete" };

export function projectRequests({ lifeContext, teamId }: ProjectScope) {
  const { projects, figma } = window;
  return {
    list(status: ProjectStatus | undefined) {
      const query = status ? { status } : {};
      return teamId ? projects.listByTeam(teamId, query) : projects.list({ lifeContext, ...query });
    },
    get: (id: string) => (teamId ? projects.getForTeam(teamId, id) : projects.get(id)),
    create: (draft: NewProject) =>
      teamId ? projects.createForTeam(teamId, draft) : projects.create({ ...draft, lifeContext }),
    update: (id: string, patch: ProjectPatch) =>
      teamId ? projects.updateForTeam(teamId, id, patch) : projects.update(id, patch),
    delete: (id: string, query: DeleteQuery) =>
      teamId ? projects.deleteForTeam(teamId, id, query) : projects.delete(id, query),
    addFigmaLink: (id: string, body: CreateFigmaLinkRequest) =>
      teamId ? figma.addTeamProjectLink(teamId, id, body) : figma.addProjectLink(id, body),
    removeFigmaLink: (id: string, linkId: string) =>
      teamId ? figma.removeTeamProjectLink(teamId, id, linkId) : figma.removeProjectLink(id, linkId),
  };
}
