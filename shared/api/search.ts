import { globalSearchQuerySchema, globalSearchResponseSchema } from "../productivity/global-search";
import { domain, op } from "./operation";

export const searchApi = domain("search", {
  globalSearch: op("GET /search", {
    query: globalSearchQuerySchema,
    checked: true,
    answer: globalSearchResponseSchema,
  }),
});
