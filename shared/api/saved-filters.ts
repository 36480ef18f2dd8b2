import { lifeContextSchema } from "../common/life-context";
import { messageResponseSchema } from "../common/message";
import {
  createSavedFilterRequestSchema,
  savedFilterListQuerySchema,
  savedFilterListResponseSchema,
  savedFilterSchema,
  updateSavedFilterRequestSchema,
} from "../productivity/saved-filters";
import { domain, op } from "./operation";

const filter = { checked: true, answer: savedFilterSchema } as const;

export const savedFiltersApi = domain("savedFilters", {
  list: op("GET /users/me/saved-filters", {
    query: savedFilterListQuerySchema.extend({ lifeContext: lifeContextSchema }),
    field: "lifeContext",
    answer: savedFilterListResponseSchema,
  }),
  create: op("POST /users/me/saved-filters", { body: createSavedFilterRequestSchema, ...filter, once: true }),
  update: op("PATCH /users/me/saved-filters/:filterId", { body: updateSavedFilterRequestSchema, ...filter }),
  delete: op("DELETE /users/me/saved-filters/:filterId", { answer: messageResponseSchema, gone: "NOT_FOUND" }),
});
