import { domain } from "./operation";

export const savedFiltersApi = domain("savedFilters", {});
