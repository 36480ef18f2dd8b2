import type { NamesOf } from "../requests";

export const teamNotesNames: NamesOf<"teamNotes"> = {
  listByTeam: "service",
  create: "service",
  update: "service",
  delete: "service",
};
