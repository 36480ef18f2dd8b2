import type { Project } from "@shared/productivity/projects";
import { makeOnce } from "../../../data/lost-answers";
import { listsOf, nextListAfterPatch, projectLists } from "../list-cache";
import { type NewProject, type ProjectScope, projectRequests } from "../requests";

export function createProject(scope: ProjectScope, draft: NewProject): Promise<Project> {
  const requests = projectRequests(scope);
  return projectLists.write({
    only: listsOf(scope),
    send: () =>
      makeOnce({
        key: JSON.stringify(["project", scope.teamId ?? scope.lifeContext, draft]),
        known: projectLists.peek({ scope, status: "active" }) ?? [],
        send: () => requests.create(draft),
        findMade: async (isNew) =>
          (await requests.list("active")).projects.find((project) => isNew(project) && project.title === draft.title),
      }),
    commit: nextListAfterPatch,
  });
}
