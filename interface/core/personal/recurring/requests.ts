import type { ScopeRef } from "../../teams/productivity-scope";

type Api = typeof window.recurringTasks;
export type NewRecurringTask = Parameters<Api["createForTeam"]>[1];
export type RecurringTaskPatch = Parameters<Api["update"]>[1];

export function recurringTaskRequests({ lifeContext, teamId }: ScopeRef) {
  const api = window.recurringTasks;
  return {
    list: () => (teamId ? api.listByTeam(teamId, {}) : api.list({ lifeContext })),
    create: (draft: NewRecurringTask) =>
      teamId ? api.createForTeam(teamId, draft) : api.create({ ...draft, lifeContext }),
    update: (id: string, patch: RecurringTaskPatch) =>
      teamId ? api.updateForTeam(teamId, id, patch) : api.update(id, patch),
    delete: (id: string) => (teamId ? api.deleteForTeam(teamId, id) : api.delete(id)),
  };
}
