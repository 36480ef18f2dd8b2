import type { NamesOf } from "../requests";

export const savedFiltersNames: NamesOf<"savedFilters"> = { list: true, create: true, update: true, delete: true };
