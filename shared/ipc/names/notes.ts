import type { NamesOf } from "../requests";

export const notesNames: NamesOf<"notes"> = {};
