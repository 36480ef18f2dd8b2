/** Task, schedule, next, list, active, menu. */
export const LIBRARY_RECURRING_COLUMNS = "minmax(0, 1fr) 200px 120px 140px 48px 32px";

/** Selection, item, kind, archived on, deleted in, menu. */
export const LIBRARY_ARCHIVE_COLUMNS = "24px minmax(0, 1fr) 110px 130px 150px 32px";

/** Habit, schedule, history, streak, today, menu. The style sheet has other columns for a narrow table. */
export const LIBRARY_HABIT_COLUMNS = "minmax(0, 1fr) 150px 250px 80px 40px 32px";
