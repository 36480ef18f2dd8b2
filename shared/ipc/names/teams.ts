import type { NamesOf } from "../requests";

export const teamsNames: NamesOf<"teams"> = {};
