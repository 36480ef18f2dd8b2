/** Task, schedule, next, list, active, menu. */
export const LIBRARY_RECURRING_COLUMNS = "minmax(0, 1fr) 200px 120px 140px 48px 32px";
