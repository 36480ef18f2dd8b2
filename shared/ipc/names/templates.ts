import type { NamesOf } from "../requests";

export const templatesNames: NamesOf<"templates"> = {
  list: "service",
  get: "service",
  create: "service",
  update: "service",
  delete: "service",
  apply: "service",
  listForCompany: "service",
  publishToCompany: "service",
  listByTeam: "service",
  createForTeam: "service",
  updateForTeam: "service",
  deleteForTeam: "service",
  applyForTeam: "service",
};
