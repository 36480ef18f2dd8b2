/** English in every language, as typed dates are read. */
export const MONTHS = [
  "January",
  "February",
  "March",
  "April",
  "May",
  "June",
  "July",
  "August",
  "September",
  "October",
  "November",
  "December",
] as const;

export const MONTH_SHORT = MONTHS.map((name) => name.slice(0, 3));

/** From Sunday on, as weekdays are numbered. Also English in every language. */
export const CALENDAR_WEEKDAY_NAMES = [
  "Sunday",
  "Monday",
  "Tuesday",
  "Wednesday",
  "Thursday",
  "Friday",
  "Saturday",
] as const;

const shortened = (length: number) => CALENDAR_WEEKDAY_NAMES.map((name) => name.slice(0, length));

export const WEEKDAY_LABELS = shortened(3);
export const CALENDAR_WEEKDAY_LABELS = shortened(2);
export const COMPOSE_DAY_LETTERS = shortened(1);
