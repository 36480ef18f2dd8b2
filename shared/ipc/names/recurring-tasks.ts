import type { NamesOf } from "../requests";

export const recurringTasksNames: NamesOf<"recurringTasks"> = {
  list: "service",
  create: "service",
  update: "service",
  delete: "service",
  listByTeam: "service",
  createForTeam: "service",
  updateForTeam: "service",
  deleteForTeam: "service",
};
