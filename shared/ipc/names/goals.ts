import type { NamesOf } from "../requests";

export const goalsNames: NamesOf<"goals"> = {};
