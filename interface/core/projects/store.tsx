import type { LifeContext } from "@shared/common/life-context";
import type { Project, ProjectStatus } from "@shared/productivity/projects";
import { useResource } from "../../data/resource";
import { projectLists } from "./list-cache";
import type { ProjectScope } from "./requests";

/** The projects of a scope, optionally with one status. If `scope` is null, nothing is loaded. */
export function useProjectList(scope: ProjectScope | null, status?: ProjectStatus) {
  const { data: projects, ...state } = useResource(projectLists, scope && { scope, status });
  return { projects, ...state };
}

/** The user's own projects of both workspaces, and an error if one of the lists is missing. */
export function useOwnProjects(isNeeded = true) {
  const personal = useProjectList(isNeeded ? { lifeContext: "personal" } : null);
  const business = useProjectList(isNeeded ? { lifeContext: "business" } : null);
  const lists = [personal, business];
  return {
    projects: lists.flatMap(({ projects }) => projects),
    isLoading: lists.some(({ isLoading }) => isLoading),
    error: lists.find(({ isUnavailable }) => isUnavailable)?.error ?? null,
  };
}

/** The user's own projects that have been loaded so far. Never asks the service. */
export function readCachedProjects(lifeContext: LifeContext): readonly Project[] {
  const peek = (status?: ProjectStatus) => projectLists.peek({ scope: { lifeContext }, status });
  return peek() ?? [...(peek("active") ?? []), ...(peek("completed") ?? [])];
}
