import type { LifeContext } from "@shared/common/life-context";
import type { Project, ProjectStatus } from "@shared/productivity/projects";
import { useResource } from "../../data/resource";
import { projectLists } from "./list-cache";
import type { ProjectScope } from "./requests";

/** A scope's projects, of one status if given. The scope null loads nothing. */
export function useProjectList(scope: ProjectScope | null, status?: ProjectStatus) {
  const { data: projects, ...state } = useResource(projectLists, scope && { scope, status });
  return { projects, ...state };
}

/** The user's own projects as far as they have been read. Never loads. */
export function readCachedProjects(lifeContext: LifeContext): readonly Project[] {
  const peek = (status?: ProjectStatus) => projectLists.peek({ scope: { lifeContext }, status });
  return peek() ?? [...(peek("active") ?? []), ...(peek("completed") ?? [])];
}
