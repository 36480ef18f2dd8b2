import type { NamesOf } from "../requests";

export const routinesNames: NamesOf<"routines"> = {
  list: true,
  listToday: true,
  create: true,
  update: true,
  delete: true,
  complete: true,
  removeCompletion: true,
  listByTeam: true,
  listTodayForTeam: true,
  createForTeam: true,
  updateForTeam: true,
  deleteForTeam: true,
  completeForTeam: true,
  removeCompletionForTeam: true,
};
