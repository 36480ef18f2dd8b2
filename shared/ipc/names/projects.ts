import type { NamesOf } from "../requests";

export const projectsNames: NamesOf<"projects"> = {
  list: "service",
  get: "service",
  create: "service",
  update: "service",
  delete: "service",
  listByTeam: "service",
  getForTeam: "service",
  createForTeam: "service",
  updateForTeam: "service",
  deleteForTeam: "service",
  listStatusReports: "service",
  createStatusReport: "service",
  updateStatusReport: "service",
  deleteStatusReport: "service",
  updateHealth: "service",
};
