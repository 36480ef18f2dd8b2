import type { NamesOf } from "../requests";

export const teamNotesNames: NamesOf<"teamNotes"> = {};
