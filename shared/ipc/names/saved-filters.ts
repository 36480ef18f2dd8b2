import type { NamesOf } from "../requests";

export const savedFiltersNames: NamesOf<"savedFilters"> = {};
