import { type ProductivityScope, scopeTeamId } from "../../core/teams/productivity-scope";
import { makeTitledOnce } from "../../data/lost-answers";

type Api = typeof window.goals;
export type CreateGoalPayload = Parameters<Api["createForTeam"]>[1];
export type UpdateGoalPayload = Parameters<Api["update"]>[1];

export function goalRequests(scope: ProductivityScope) {
  const api = window.goals;
  const teamId = scopeTeamId(scope);
  const list = () => (teamId ? api.listByTeam(teamId) : api.list());
  const listAll = async () => (await list()).goals;
  return {
    list,
    listAll,
    create: (goal: CreateGoalPayload) =>
      makeTitledOnce({
        key: JSON.stringify(["goal", teamId, goal]),
        known: [],
        send: () => (teamId ? api.createForTeam(teamId, goal) : api.create(goal)),
        title: goal.title,
        list: listAll,
      }),
    update: (id: string, patch: UpdateGoalPayload) =>
      teamId ? api.updateForTeam(teamId, id, patch) : api.update(id, patch),
    delete: (id: string) => (teamId ? api.deleteForTeam(teamId, id) : api.delete(id)),
  };
}
