import { formatTime24 } from "@shared/common/clock-label";
import { twoDigits } from "./days";

/** English in every language, because typed dates are always read in English too. */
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

/** Starts with Sunday, like `Date.getDay`. English in every language. */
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

/** "Jan 5", English in every language. */
export const shortMonthDay = (date: Date): string => `${MONTH_SHORT[date.getMonth()]} ${date.getDate()}`;
/** "Jan 5, 2026" */
export const shortMonthDayYear = (date: Date): string => `${shortMonthDay(date)}, ${date.getFullYear()}`;
/** Leaves out the year if it is the current one. */
export const shortDay = (date: Date, now = new Date()): string =>
  date.getFullYear() === now.getFullYear() ? shortMonthDay(date) : shortMonthDayYear(date);
/** "Thursday, January 5" */
export const longDay = (date: Date): string =>
  `${CALENDAR_WEEKDAY_NAMES[date.getDay()]}, ${MONTHS[date.getMonth()]} ${date.getDate()}`;
/** "3:07 PM" */
export const clockTime = (date: Date): string => formatTime24(`${date.getHours()}:${twoDigits(date.getMinutes())}`);
