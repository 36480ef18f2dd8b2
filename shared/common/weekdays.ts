/** 0 is Sunday, 6 is Saturday. */
export const ALL_WEEKDAYS = [0, 1, 2, 3, 4, 5, 6];
export const DEFAULT_WEEKDAYS = [1, 2, 3, 4, 5];
