import type { SavedFilterSpec } from "@shared/productivity/saved-filters";
import type { TaskViewState } from "./context";

/** The filters that a saved preset can hold. Tags and the assignee are not among them. */
type SavableFilters = Pick<TaskViewState, "filterCat" | "filterPriority" | "filterProjectId"> & {
  search: string;
};

export const toSavedFilterSpec = (filters: SavableFilters): SavedFilterSpec => ({
  ...(filters.search.trim() !== "" && { q: filters.search.trim() }),
  ...(filters.filterCat !== "all" && { category: filters.filterCat }),
  ...(filters.filterPriority !== "all" && { priority: filters.filterPriority }),
  ...(filters.filterProjectId !== null && { projectId: filters.filterProjectId }),
});

export const fromSavedFilterSpec = ({ q, category, priority, projectId }: SavedFilterSpec): SavableFilters => ({
  search: q ?? "",
  filterCat: category ?? "all",
  filterPriority: priority ?? "all",
  filterProjectId: projectId ?? null,
});

type CountedFilters = Pick<TaskViewState, "filterCat" | "filterPriority" | "filterTags" | "filterProjectId"> &
  Partial<Pick<TaskViewState, "filterAssigneeId">>;

/** Counts every tag as one filter, and leaves out the search text. */
export const countActiveFilters = (filters: CountedFilters): number =>
  filters.filterTags.length +
  [
    filters.filterCat !== "all",
    filters.filterPriority !== "all",
    filters.filterProjectId,
    filters.filterAssigneeId,
  ].filter(Boolean).length;
