import { type ProductivityScope, scopeTeamId } from "../../core/teams/productivity-scope";

type Api = typeof window.goals;
export type CreateGoalPayload = Parameters<Api["createForTeam"]>[1];
export type UpdateGoalPayload = Parameters<Api["update"]>[1];

export function goalRequests(scope: ProductivityScope) {
  const api = window.goals;
  const teamId = scopeTeamId(scope);
  return {
    list: () => (teamId ? api.listByTeam(teamId) : api.list()),
    create: (goal: CreateGoalPayload) => (teamId ? api.createForTeam(teamId, goal) : api.create(goal)),
    update: (id: string, patch: UpdateGoalPayload) =>
      teamId ? api.updateForTeam(teamId, id, patch) : api.update(id, patch),
    delete: (id: string) => (teamId ? api.deleteForTeam(teamId, id) : api.delete(id)),
  };
}
