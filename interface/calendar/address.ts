import { hrefOf } from "../app/address-writer";

export const CALENDAR_PATH = "/home/calendar";

export const CALENDAR_MODES = ["day", "week", "month"] as const;
export type CalendarMode = (typeof CALENDAR_MODES)[number];

export const isCalendarMode = (value: unknown): value is CalendarMode => CALENDAR_MODES.some((mode) => mode === value);

interface CalendarLink {
  mode?: CalendarMode | undefined;
  /** A day key. */
  date?: string | undefined;
  source?: string | undefined;
}

export function calendarHref({ mode, date, source }: CalendarLink = {}): string {
  const query = { ...(mode && { mode }), ...(date && { date }), ...(source && { source }) };
  return hrefOf(CALENDAR_PATH, new URLSearchParams(query));
}

export const calendarDayHref = (dateKey: string): string => calendarHref({ mode: "day", date: dateKey });

export const LEGACY_PLANNING_MONTH_REDIRECT = calendarHref({ mode: "month" });
