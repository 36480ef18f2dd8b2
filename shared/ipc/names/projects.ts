import type { NamesOf } from "../requests";

export const projectsNames: NamesOf<"projects"> = {
  list: true,
  get: true,
  create: true,
  update: true,
  delete: true,
  listByTeam: true,
  getForTeam: true,
  createForTeam: true,
  updateForTeam: true,
  deleteForTeam: true,
  listStatusReports: true,
  createStatusReport: true,
  updateStatusReport: true,
  deleteStatusReport: true,
  updateHealth: true,
};
