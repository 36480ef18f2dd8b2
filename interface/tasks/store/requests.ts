import type { CreateTaskRequest, UpdateTaskRequest } from "@shared/productivity/tasks";
import type { ScopeRef } from "../../core/teams/productivity-scope";
import { withTaskEcho } from "../../data/task-echoes";

type TeamFields = Partial<Parameters<typeof window.tasks.createForTeam>[1]>;

/** For code that writes tasks without a store. Whoever calls them commits the answer to the lists. */
export function taskRequests({ teamId = null }: ScopeRef) {
  const api = window.tasks;
  return {
    create: ({ lifeContext, ...draft }: CreateTaskRequest, ofTeam: TeamFields) =>
      withTaskEcho(
        teamId,
        teamId ? api.createForTeam(teamId, { ...draft, ...ofTeam }) : api.create({ ...draft, lifeContext }),
      ),
    update: (id: string, patch: UpdateTaskRequest) =>
      withTaskEcho(teamId, teamId ? api.updateForTeam(teamId, id, patch) : api.update(id, patch)),
  };
}
