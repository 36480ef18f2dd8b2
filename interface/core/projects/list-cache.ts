import type { Project, ProjectStatus } from "@shared/productivity/projects";
import { onProjectsDataChanged } from "../../data/data-events";
import { createResource } from "../../data/resource";
import { type ProjectScope, projectRequests } from "./requests";

/** Without a status, the service decides which projects it lists. */
export interface ProjectListKey {
  scope: ProjectScope;
  status?: ProjectStatus | undefined;
}

type Projects = readonly Project[];

const ownerOf = ({ teamId, lifeContext }: ProjectScope) => teamId ?? lifeContext;
const NO_PROJECTS: Projects = [];

export const projectLists = createResource({
  keyOf: ({ scope, status }: ProjectListKey) => (status ? `${ownerOf(scope)}:${status}` : ownerOf(scope)),
  teamOf: ({ scope }) => scope.teamId,
  initial: NO_PROJECTS,
  read: async ({ scope, status }): Promise<Projects> => (await projectRequests(scope).list(status)).projects,
  changedBy: onProjectsDataChanged,
  concerns: ({ teamId, lifeContext }, { scope }) =>
    teamId
      ? teamId === scope.teamId
      : Boolean(scope.teamId) || (lifeContext ?? scope.lifeContext) === scope.lifeContext,
});

/** Selects all lists of a scope. */
export const listsOf = (scope: ProjectScope) => (key: ProjectListKey) => ownerOf(key.scope) === ownerOf(scope);

export const withoutProject = (projects: Projects, id: string): Projects =>
  projects.some((project) => project.id === id) ? projects.filter((project) => project.id !== id) : projects;

export function nextListAfterPatch(projects: Projects, project: Project, { status }: ProjectListKey): Projects {
  if (status && status !== project.status) {
    return withoutProject(projects, project.id);
  }
  return projects.some(({ id }) => id === project.id)
    ? projects.map((other) => (other.id === project.id ? project : other))
    : [project, ...projects];
}
