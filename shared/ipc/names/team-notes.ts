import type { NamesOf } from "../requests";

export const teamNotesNames: NamesOf<"teamNotes"> = {
  listByTeam: true,
  create: true,
  update: true,
  delete: true,
};
