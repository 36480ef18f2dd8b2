import { type ProductivityScope, scopeTeamId } from "../../core/teams/productivity-scope";

type Api = typeof window.routines;
export type CreateRoutinePayload = Parameters<Api["createForTeam"]>[1];
export type UpdateRoutinePayload = Parameters<Api["update"]>[1];

export function routineRequests(scope: ProductivityScope) {
  const api = window.routines;
  const teamId = scopeTeamId(scope);
  return {
    listToday: () => (teamId ? api.listTodayForTeam(teamId) : api.listToday()),
    create: (routine: CreateRoutinePayload) => (teamId ? api.createForTeam(teamId, routine) : api.create(routine)),
    update: (id: string, patch: UpdateRoutinePayload) =>
      teamId ? api.updateForTeam(teamId, id, patch) : api.update(id, patch),
    delete: (id: string) => (teamId ? api.deleteForTeam(teamId, id) : api.delete(id)),
    complete: (id: string, stepsCompleted: string[]) =>
      teamId ? api.completeForTeam(teamId, id, { stepsCompleted }) : api.complete(id, { stepsCompleted }),
    removeCompletion: (id: string, completionId: string) =>
      teamId ? api.removeCompletionForTeam(teamId, id, completionId) : api.removeCompletion(id, completionId),
  };
}
