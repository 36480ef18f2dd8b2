import type { NamesOf } from "../requests";

export const goalsNames: NamesOf<"goals"> = {
  list: "service",
  create: "service",
  update: "service",
  delete: "service",
  listByTeam: "service",
  createForTeam: "service",
  updateForTeam: "service",
  deleteForTeam: "service",
};
