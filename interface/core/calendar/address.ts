import { hrefOf, withParams } from "../../base/address-writer";
import { dayKeyFromDate, parseDateKey } from "../../kit/dates/days";
import { type CalendarSource, isCalendarSource } from "./source";

export const CALENDAR_PATH = "/home/calendar";

export const CALENDAR_MODES = ["day", "week", "month"] as const;
export type CalendarMode = (typeof CALENDAR_MODES)[number];

export const isCalendarMode = (value: unknown): value is CalendarMode => CALENDAR_MODES.some((mode) => mode === value);

export interface CalendarUrlState {
  mode: CalendarMode;
  anchor: Date;
  source: CalendarSource;
}

export function parseCalendarUrlState(
  params: URLSearchParams,
  fallbackSource: CalendarSource,
  today = new Date(),
): CalendarUrlState {
  const [mode, source] = [params.get("mode"), params.get("source")];
  return {
    mode: isCalendarMode(mode) ? mode : "month",
    anchor: parseDateKey(params.get("date") ?? "") ?? today,
    source: isCalendarSource(source) ? source : fallbackSource,
  };
}

export const withCalendarState = (current: URLSearchParams, { mode, anchor, source }: CalendarUrlState) =>
  withParams(current, { mode, date: dayKeyFromDate(anchor), source });

interface CalendarLink {
  mode?: CalendarMode | undefined;
  /** A day key. */
  date?: string | undefined;
  source?: CalendarSource | undefined;
}

export function calendarHref({ mode, date, source }: CalendarLink = {}): string {
  const query = { ...(mode && { mode }), ...(date && { date }), ...(source && { source }) };
  return hrefOf(CALENDAR_PATH, new URLSearchParams(query));
}

export const calendarDayHref = (dateKey: string): string => calendarHref({ mode: "day", date: dateKey });

export const LEGACY_PLANNING_MONTH_REDIRECT = calendarHref({ mode: "month" });
