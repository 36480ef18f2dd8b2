export const TASKS_VIEW_PAGE_EMPTY_CLASS = "tasks-view-page-empty";

interface EmptyingFilters {
  filterSearch: string;
  filterCat: string;
  filterPriority: string;
  filterTags: readonly string[];
  filterProjectId: string | null;
  filterTaskIds?: ReadonlySet<string> | null;
  /** A project's own screen isn't filtered by it. */
  lockedProjectId?: string | undefined;
}

/** The assignee and the completed switch don't count. */
export const hasActiveTaskFilters = (filters: EmptyingFilters): boolean =>
  filters.filterSearch.trim() !== "" ||
  filters.filterPriority !== "all" ||
  filters.filterTags.length > 0 ||
  Boolean(filters.filterTaskIds) ||
  isNarrowedByService(filters);

/** Under these filters a store holds only the tasks that pass them, so an empty one says nothing of its scope. */
export const isNarrowedByService = ({ filterCat, filterProjectId, lockedProjectId }: EmptyingFilters): boolean =>
  filterCat !== "all" || (filterProjectId !== null && filterProjectId !== lockedProjectId);

interface EmptyKindInput {
  totalTaskCount: number;
  visibleTaskCount: number;
  filters: EmptyingFilters;
}

/** Which empty state stands in place of a view. With none the view shows its own content, however empty. */
export function resolveTasksViewEmptyKind({ totalTaskCount, visibleTaskCount, filters }: EmptyKindInput) {
  if (visibleTaskCount > 0) {
    return null;
  }
  if (totalTaskCount === 0 && !isNarrowedByService(filters)) {
    return "first-use";
  }
  return hasActiveTaskFilters(filters) ? "filtered" : null;
}
