export const TASKS_VIEW_PAGE_EMPTY_CLASS = "tasks-view-page-empty";

interface EmptyingFilters {
  filterSearch: string;
  filterCat: string;
  filterPriority: string;
  filterTags: readonly string[];
  filterProjectId: string | null;
  filterTaskIds?: ReadonlySet<string> | null;
  /** On a project's own page, the project doesn't count as a filter. */
  lockedProjectId?: string | undefined;
}

/** Ignores the assignee and the switch for completed tasks. */
export const hasActiveTaskFilters = (filters: EmptyingFilters): boolean =>
  filters.filterSearch.trim() !== "" ||
  filters.filterPriority !== "all" ||
  filters.filterTags.length > 0 ||
  Boolean(filters.filterTaskIds) ||
  isNarrowedByService(filters);

/** Whether the service has filtered the list. An empty list then doesn't mean that there are no tasks. */
export const isNarrowedByService = ({ filterCat, filterProjectId, lockedProjectId }: EmptyingFilters): boolean =>
  filterCat !== "all" || (filterProjectId !== null && filterProjectId !== lockedProjectId);

interface EmptyKindInput {
  totalTaskCount: number;
  visibleTaskCount: number;
  filters: EmptyingFilters;
}

/** The empty state to show instead of a view. Null if the view shows its own content. */
export function resolveTasksViewEmptyKind({ totalTaskCount, visibleTaskCount, filters }: EmptyKindInput) {
  if (visibleTaskCount > 0) {
    return null;
  }
  if (totalTaskCount === 0 && !isNarrowedByService(filters)) {
    return "first-use";
  }
  return hasActiveTaskFilters(filters) ? "filtered" : null;
}
