/*
 * Stores saved filters and serves requests to list, create, update and delete them from one set of
 * records.
 */
import { savedFiltersApi } from "@shared/api/saved-filters";
import { savedFilterSchema } from "@shared/productivity/saved-filters";
import { Records } from "../records";
import { serve } from "../routes";

export const savedFilters = new Records("saved-filters", savedFilterSchema, { missing: "NOT_FOUND" });

export const savedFilterRoutes = serve(savedFiltersApi, {
  list: (call) => ({ filters: savedFilters.list(call) }),
  // The position is the number of filters already listed, so the first gets 0 and the fourth gets
  // 3.
  create: (call) => savedFilters.create(call, { position: savedFilters.list({ ...call, query: {} }).length }),
  update: (call) => savedFilters.update(call),
  delete: savedFilters.delete,
});
