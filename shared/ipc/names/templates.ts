import type { NamesOf } from "../requests";

export const templatesNames: NamesOf<"templates"> = {
  list: true,
  get: true,
  create: true,
  update: true,
  delete: true,
  apply: true,
  listForCompany: true,
  publishToCompany: true,
  listByTeam: true,
  createForTeam: true,
  updateForTeam: true,
  deleteForTeam: true,
  applyForTeam: true,
};
