import type { NamesOf } from "../requests";

export const habitsNames: NamesOf<"habits"> = {
  list: true,
  create: true,
  update: true,
  delete: true,
  addCheckIn: true,
  removeCheckIn: true,
  summary: true,
  listByTeam: true,
  createForTeam: true,
  updateForTeam: true,
  deleteForTeam: true,
  addCheckInForTeam: true,
  removeCheckInForTeam: true,
  summaryForTeam: true,
};
