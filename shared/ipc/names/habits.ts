import type { NamesOf } from "../requests";

export const habitsNames: NamesOf<"habits"> = {
  list: "service",
  create: "service",
  update: "service",
  delete: "service",
  addCheckIn: "service",
  removeCheckIn: "service",
  summary: "service",
  listByTeam: "service",
  createForTeam: "service",
  updateForTeam: "service",
  deleteForTeam: "service",
  addCheckInForTeam: "service",
  removeCheckInForTeam: "service",
  summaryForTeam: "service",
};
