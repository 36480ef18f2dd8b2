import { type ProductivityScope, scopeTeamId } from "../../core/teams/productivity-scope";
import { makeTitledOnce } from "../../data/lost-answers";

type Api = typeof window.habits;
export type CreateHabitPayload = Parameters<Api["createForTeam"]>[1];
export type UpdateHabitPayload = Parameters<Api["update"]>[1];
type CheckInPayload = Parameters<Api["addCheckIn"]>[1];

export function habitRequests(scope: ProductivityScope) {
  const api = window.habits;
  const teamId = scopeTeamId(scope);
  const list = () => (teamId ? api.listByTeam(teamId) : api.list());
  const listAll = async () => (await list()).habits;
  return {
    list,
    listAll,
    summary: (from: string, to: string) => (teamId ? api.summaryForTeam(teamId, from, to) : api.summary(from, to)),
    create: (habit: CreateHabitPayload) =>
      makeTitledOnce({
        key: JSON.stringify(["habit", teamId, habit]),
        known: [],
        send: () => (teamId ? api.createForTeam(teamId, habit) : api.create(habit)),
        title: habit.title,
        list: listAll,
      }),
    update: (id: string, patch: UpdateHabitPayload) =>
      teamId ? api.updateForTeam(teamId, id, patch) : api.update(id, patch),
    delete: (id: string) => (teamId ? api.deleteForTeam(teamId, id) : api.delete(id)),
    addCheckIn: (id: string, checkIn: CheckInPayload) =>
      teamId ? api.addCheckInForTeam(teamId, id, checkIn) : api.addCheckIn(id, checkIn),
    removeCheckIn: (id: string, checkInId: string) =>
      teamId ? api.removeCheckInForTeam(teamId, id, checkInId) : api.removeCheckIn(id, checkInId),
  };
}
