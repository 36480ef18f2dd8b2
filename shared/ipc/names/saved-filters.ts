import type { NamesOf } from "../requests";

export const savedFiltersNames: NamesOf<"savedFilters"> = {
  list: "service",
  create: "service",
  update: "service",
  delete: "service",
};
