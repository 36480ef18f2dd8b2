import type { NamesOf } from "../requests";

export const asanaNames: NamesOf<"asana"> = {};
