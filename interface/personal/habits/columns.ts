/** Habit, schedule, history, streak, today, menu. The style sheet has other columns for a narrow table. */
export const LIBRARY_HABIT_COLUMNS = "minmax(0, 1fr) 150px 250px 80px 40px 32px";
