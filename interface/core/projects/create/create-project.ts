import type { Project } from "@shared/productivity/projects";
import { makeTitledOnce } from "../../../data/lost-answers";
import { listsOf, nextListAfterPatch, projectLists } from "../list-cache";
import { type NewProject, type ProjectScope, projectRequests } from "../requests";

export function createProject(scope: ProjectScope, draft: NewProject): Promise<Project> {
  const requests = projectRequests(scope);
  return projectLists.write({
    only: listsOf(scope),
    send: () =>
      makeTitledOnce({
        key: JSON.stringify(["project", scope.teamId ?? scope.lifeContext, draft]),
        known: projectLists.peek({ scope, status: "active" }) ?? [],
        send: () => requests.create(draft),
        title: draft.title,
        list: async () => (await requests.list("active")).projects,
      }),
    commit: nextListAfterPatch,
  });
}
