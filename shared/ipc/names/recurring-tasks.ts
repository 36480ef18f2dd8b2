import type { NamesOf } from "../requests";

export const recurringTasksNames: NamesOf<"recurringTasks"> = {
  list: true,
  create: true,
  update: true,
  delete: true,
  listByTeam: true,
  createForTeam: true,
  updateForTeam: true,
  deleteForTeam: true,
};
