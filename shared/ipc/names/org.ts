import type { NamesOf } from "../requests";

export const orgNames: NamesOf<"org"> = {};
