import { type ProductivityScope, scopeTeamId } from "../../core/teams/productivity-scope";
import { makeTitledOnce } from "../../data/lost-answers";

type Api = typeof window.routines;
export type CreateRoutinePayload = Parameters<Api["createForTeam"]>[1];
export type UpdateRoutinePayload = Parameters<Api["update"]>[1];

export function routineRequests(scope: ProductivityScope) {
  const api = window.routines;
  const teamId = scopeTeamId(scope);
  const listAll = async () => (await (teamId ? api.listByTeam(teamId) : api.list({ archived: false }))).routines;
  return {
    listAll,
    listToday: () => (teamId ? api.listTodayForTeam(teamId) : api.listToday()),
    create: (routine: CreateRoutinePayload) =>
      makeTitledOnce({
        key: JSON.stringify(["routine", teamId, routine]),
        known: [],
        send: () => (teamId ? api.createForTeam(teamId, routine) : api.create(routine)),
        title: routine.title,
        list: listAll,
      }),
    update: (id: string, patch: UpdateRoutinePayload) =>
      teamId ? api.updateForTeam(teamId, id, patch) : api.update(id, patch),
    delete: (id: string) => (teamId ? api.deleteForTeam(teamId, id) : api.delete(id)),
    complete: (id: string, stepsCompleted: string[]) =>
      teamId ? api.completeForTeam(teamId, id, { stepsCompleted }) : api.complete(id, { stepsCompleted }),
    removeCompletion: (id: string, completionId: string) =>
      teamId ? api.removeCompletionForTeam(teamId, id, completionId) : api.removeCompletion(id, completionId),
  };
}
