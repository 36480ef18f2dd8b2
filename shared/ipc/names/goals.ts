import type { NamesOf } from "../requests";

export const goalsNames: NamesOf<"goals"> = {
  list: true,
  create: true,
  update: true,
  delete: true,
  listByTeam: true,
  createForTeam: true,
  updateForTeam: true,
  deleteForTeam: true,
};
