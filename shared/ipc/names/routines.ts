import type { NamesOf } from "../requests";

export const routinesNames: NamesOf<"routines"> = {
  list: "service",
  listToday: "service",
  create: "service",
  update: "service",
  delete: "service",
  complete: "service",
  removeCompletion: "service",
  listByTeam: "service",
  listTodayForTeam: "service",
  createForTeam: "service",
  updateForTeam: "service",
  deleteForTeam: "service",
  completeForTeam: "service",
  removeCompletionForTeam: "service",
};
