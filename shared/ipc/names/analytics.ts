import type { NamesOf } from "../requests";

export const analyticsNames: NamesOf<"analytics"> = {};
