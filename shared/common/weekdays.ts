/** Numbers from 0, Sunday, to 6. */
export const ALL_WEEKDAYS = [0, 1, 2, 3, 4, 5, 6];
export const DEFAULT_WEEKDAYS = [1, 2, 3, 4, 5];
